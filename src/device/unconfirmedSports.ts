/**
 * Returns the storage key of a mark that is set while the common sports on the watch may differ from those in the
 * cloud.
 */
export const getUnconfirmedSportsKey = (mac: string) => `SPORTSINDOUBT${mac.toLowerCase()}`;
