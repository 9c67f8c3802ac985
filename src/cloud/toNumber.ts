/** A number of the cloud's, to reckon with: it may come as a text, and counts as 0 where it is left out. */
export const toNumber = (value: number | string | undefined): number => Number(value) || 0;
