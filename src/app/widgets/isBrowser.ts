/** Whether the app is running in a browser, where touches and animations work differently. */
export const isBrowser = typeof document !== 'undefined';
