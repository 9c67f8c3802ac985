/** Browsers load the code of the main part by itself, so that the splash need not wait for it. */
export const loadMainPart = () => import('./MainPart');
