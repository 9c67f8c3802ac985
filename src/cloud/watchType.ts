/** Query parameters that limit the cloud's list of devices to watches. */
export const WatchType = {
  productTypeIdentifier: 'WATCH_BAND',
  productTypeId: 1101,
} as const;
