interface RejectionTrackerOptions {
  allRejections: boolean;
  onUnhandled: (id: number, error: unknown) => void;
}

/**
 * The JavaScript engine on phones. It only reports rejected promises after `enablePromiseRejectionTracker` was called.
 */
type JavaScriptEngine = { enablePromiseRejectionTracker?: (options: RejectionTrackerOptions) => void };

/** Sets the handler for uncaught errors. It replaces the system's own handler, so that the app keeps running. */
export function setUncaughtErrorHandler(handler: (error: unknown) => void): void {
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
