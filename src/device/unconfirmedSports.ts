/** Storage key of a mark that is set while the watch may have other common sports than the cloud. */
export const getUnconfirmedSportsKey = (mac: string) => `SPORTSINDOUBT${mac.toLowerCase()}`;
