/** Browsers can always read what the app has stored. */
export async function waitForUnlock(): Promise<void> {}
