/** The handler takes the place of the system's own: the app goes on as it was. */
export function onUncaughtError(handler: (error: unknown) => void): void {
  if (typeof document === 'undefined') {
    ErrorUtils.setGlobalHandler(handler);
    return;
  }
  window.addEventListener('error', (event) => handler(event.error ?? event));
  window.addEventListener('unhandledrejection', (event) => handler(event.reason));
}
