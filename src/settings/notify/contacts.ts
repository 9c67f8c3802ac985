import { WatchAppearanceType } from '../../device/enumerations';
import { listIn } from '../../device/WatchList';
import type { WatchContactRecord } from '../../platform/native/watchLists';

/** How many contacts a watch of this product takes. */
export const contactLimit = (pid: string) => (pid === WatchAppearanceType.square2 ? 30 : 20);

export const withoutBlanks = (number: string) => number.replace(/\s/g, '');

/** Whoever has the same number is the same contact, under any name. */
export const identityOf = ({ contactNumber }: WatchContactRecord) => withoutBlanks(contactNumber);

export const isAmong = (contacts: readonly WatchContactRecord[], contact: WatchContactRecord) =>
  contacts.some((other) => identityOf(other) === identityOf(contact));

/** As the watch and the phone's book tell them. Some entries have no name. */
export function contactsIn(answer: string): WatchContactRecord[] {
  return listIn<Partial<WatchContactRecord>>(answer).map(({ contactName, contactNumber }) => ({
    contactName: contactName ?? '',
    contactNumber: contactNumber ?? '',
  }));
}
