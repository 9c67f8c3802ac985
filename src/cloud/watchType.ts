/** Picks the watches out of the cloud's list of devices. */
export const WatchType = {
  productTypeIdentifier: 'WATCH_BAND',
  productTypeId: 1101,
} as const;
