import type { WatchContactRecord } from '../../src/platform/native/watchLists';

/** The contacts of the simulated phone. Their numbers don't exist. */
export const PHONE_BOOK: readonly WatchContactRecord[] = [
  ['Amara Osei', '+44 20 7946 0011'],
  ['Ben', '+44 20 7946 0022'],
  ['Chiara Romano', '+44 20 7946 0033'],
  ['Dentist', '020 7946 0044'],
  ['Elif Yılmaz', '+44 7700 900055'],
  ['Femi', '+44 7700 900066'],
  ['Greta Lindqvist-Montgomery of the Rowing Club', '+44 7700 900077'],
  ['Home', '020 7946 0088'],
  ['李娜', '+44 7700 900099'],
  ['Mum', '+44 7700 900110'],
  ['Oscar', '+44 7700 900121'],
  ['Work', '020 7946 0132'],
].map(([contactName = '', contactNumber = '']) => ({ contactName, contactNumber }));
