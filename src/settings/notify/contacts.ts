import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { parseList } from '../../device/WatchList';
import type { WatchContactRecord } from '../../platform/native/watchLists';

/** Returns how many contacts a watch model can store. */
export const getContactLimit = (pid: string) => (isSecondWatchModel(pid) ? 30 : 20);

export const removeWhitespace = (phoneNumber: string) => phoneNumber.replace(/\s/g, '');

/** Contacts with the same number are the same contact, even if their names differ. */
export const getContactKey = ({ contactNumber }: WatchContactRecord) => removeWhitespace(contactNumber);

export const includesContact = (contacts: readonly WatchContactRecord[], contact: WatchContactRecord) =>
  contacts.some((other) => getContactKey(other) === getContactKey(contact));

/** Parses the contacts of the watch or the phone. Some have no name. */
export function parseContacts(response: string): WatchContactRecord[] {
  return parseList<Partial<WatchContactRecord>>(response).map(({ contactName, contactNumber }) => ({
    contactName: contactName ?? '',
    contactNumber: contactNumber ?? '',
  }));
}
