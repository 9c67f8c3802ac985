import { WatchAppearanceType } from '../../device/enumerations';
import { parseList } from '../../device/WatchList';
import type { WatchContactRecord } from '../../platform/native/watchLists';

/** How many contacts a watch of this product takes. */
export const getContactLimit = (pid: string) => (pid === WatchAppearanceType.square2 ? 30 : 20);

export const removeWhitespace = (number: string) => number.replace(/\s/g, '');

/** Whoever has the same number is the same contact, under any name. */
export const getContactKey = ({ contactNumber }: WatchContactRecord) => removeWhitespace(contactNumber);

export const includesContact = (contacts: readonly WatchContactRecord[], contact: WatchContactRecord) =>
  contacts.some((other) => getContactKey(other) === getContactKey(contact));

/** As the watch and the phone's book tell them. Some entries have no name. */
export function parseContacts(response: string): WatchContactRecord[] {
  return parseList<Partial<WatchContactRecord>>(response).map(({ contactName, contactNumber }) => ({
    contactName: contactName ?? '',
    contactNumber: contactNumber ?? '',
  }));
}
