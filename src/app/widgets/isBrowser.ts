/** Touches and animations work differently where the toolkit draws into a web page. */
export const isBrowser = typeof document !== 'undefined';
