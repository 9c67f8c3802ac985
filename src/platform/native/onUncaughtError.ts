interface RejectionTracking {
  allRejections: boolean;
  onUnhandled: (id: number, error: unknown) => void;
}

/** Of the phone's JavaScript engine, which tells of failed promises only when it is asked to. */
type JavaScriptEngine = { enablePromiseRejectionTracker?: (tracking: RejectionTracking) => void };

/** The handler takes the place of the system's own: the app goes on as it was. */
export function onUncaughtError(handler: (error: unknown) => void): void {
  if (typeof document === 'undefined') {
    ErrorUtils.setGlobalHandler(handler);
    const { HermesInternal: engine } = globalThis as { HermesInternal?: JavaScriptEngine | null };
    engine?.enablePromiseRejectionTracker?.({
      allRejections: true,
      onUnhandled: (_id, error) => handler(error),
    });
    return;
  }
  window.addEventListener('error', (event) => handler(event.error ?? event));
  window.addEventListener('unhandledrejection', (event) => handler(event.reason));
}
