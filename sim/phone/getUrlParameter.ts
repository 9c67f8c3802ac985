/** Returns a parameter of the page's URL. On a real phone, there is no URL. */
export const getUrlParameter = (name: string): string | null =>
  typeof location === 'undefined' ? null : new URLSearchParams(location.search).get(name);
