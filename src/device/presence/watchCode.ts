import { WatchAppearanceType } from '../enumerations';
import type { WatchIdentity } from './connectTypes';

/** Twelve hexadecimal digits, but neither all 0 nor all F, which is the broadcast address. */
const MAC_PATTERN = /^(?!0+$|f+$)[\da-f]{12}$/i;
/** Each value starts with a name of one letter and "=". */
const FIELD_NAME_LENGTH = 2;

/** The product IDs by their hexadecimal form, which the QR code contains. */
const PIDS_BY_HEX = new Map<string, string>(
  Object.values(WatchAppearanceType).map((pid) => [Number(pid).toString(16), pid]),
);

/**
 * Returns the four fields that identify a watch. Some older codes start with an additional field, and some codes have
 * another query before this one.
 */
function findQueryFields(text: string): string[] | undefined {
  const [, query = '', secondQuery, ...rest] = text.split('?');
  if (rest.length > 0) return undefined;
  if (secondQuery !== undefined) return secondQuery.split('&');
  const fields = query.split('&');
  if (fields.length === 5) return fields.slice(1);
  return fields.length === 4 ? fields : undefined;
}

/** Reads the watch from the text of a QR code. Returns undefined if the code isn't valid. */
export function parseWatchCode(qrText: string): WatchIdentity | undefined {
  const [mac, pid, _type, color] = (findQueryFields(qrText) ?? []).map((field) =>
    field.slice(FIELD_NAME_LENGTH),
  );
  const knownPid = PIDS_BY_HEX.get(pid?.toLowerCase() ?? '');
  if (!mac || !MAC_PATTERN.test(mac) || color === undefined || !knownPid) return undefined;
  return { mac, pid: knownPid, color };
}
