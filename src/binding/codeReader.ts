/** Phones read codes by themselves. */
export async function prepareCodeReader(): Promise<void> {}
