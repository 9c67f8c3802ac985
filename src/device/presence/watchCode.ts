import { WatchAppearanceType } from '../enumerations';
import type { WatchIdentity } from './connectTypes';

/** No watch has an address of zeros alone, or one that means all of them. */
const MAC_PATTERN = /^(?!0+$|f+$)[\da-f]{12}$/i;
/** Each value has a name of one letter and "=" in front. */
const FIELD_NAME_LENGTH = 2;

/** By the hexadecimal form that the code has. */
const PIDS_BY_HEX = new Map<string, string>(
  Object.values(WatchAppearanceType).map((pid) => [Number(pid).toString(16), pid]),
);

/** The four fields that name a watch. Older codes begin with another field, others have a part of their own ahead. */
function findFields(text: string): string[] | undefined {
  const [, query = '', secondQuery, ...rest] = text.split('?');
  if (rest.length > 0) return undefined;
  if (secondQuery !== undefined) return secondQuery.split('&');
  const fields = query.split('&');
  if (fields.length === 5) return fields.slice(1);
  return fields.length === 4 ? fields : undefined;
}

/** The watch that a QR text names. */
export function parseWatchCode(text: string): WatchIdentity | undefined {
  const [mac, pid, _type, color] = (findFields(text) ?? []).map((field) => field.slice(FIELD_NAME_LENGTH));
  const knownPid = PIDS_BY_HEX.get(pid?.toLowerCase() ?? '');
  if (!mac || !MAC_PATTERN.test(mac) || color === undefined || !knownPid) return undefined;
  return { mac, pid: knownPid, color };
}
