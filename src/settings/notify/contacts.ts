import { WatchAppearanceType } from '../../device/enumerations';
import type { WatchContactRecord } from '../../platform/native/watchLists';

/** How many contacts a watch of this product takes. */
export const contactLimit = (pid: string) => (pid === WatchAppearanceType.square2 ? 30 : 20);

export const withoutBlanks = (number: string) => number.replace(/\s/g, '');

/** Whoever has the same number is the same contact, under any name. */
export const isAmong = (contacts: readonly WatchContactRecord[], { contactNumber }: WatchContactRecord) =>
  contacts.some((other) => withoutBlanks(other.contactNumber) === withoutBlanks(contactNumber));

/** As the watch and the phone's book tell them. Some entries have no name. */
export function contactsIn(answer: string): WatchContactRecord[] {
  const contacts: Partial<WatchContactRecord>[] = JSON.parse(answer) ?? [];
  return contacts.map(({ contactName, contactNumber }) => ({
    contactName: contactName ?? '',
    contactNumber: contactNumber ?? '',
  }));
}
