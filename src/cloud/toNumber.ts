/** Converts a number from the cloud, which may be a string. Returns 0 if it's missing. */
export const toNumber = (value: number | string | undefined): number => Number(value) || 0;
