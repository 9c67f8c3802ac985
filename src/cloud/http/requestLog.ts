import { ConsoleLog } from '../../platform/ConsoleLog';
import { baseURL } from '../UrlUtils';
import type { CloudResponse } from './types';

/** Whether requests and replies are written to the log. */
export const isOpenLog = true;

const SECRET = /token|password|secret|signature|auth|key/i;
/** In what the app sends, `code` verifies or authorises somebody; in a reply it only says how it went. */
const SECRET_SENT = /token|password|secret|signature|auth|key|^code$/i;

/** What the body and the surroundings of the user tell. */
const PRIVATE_PLACE = /\/(function|sport|statistics|weather)\//;

/** The records in lists, however deep these lie. */
function countRecords(value: unknown): number {
  if (typeof value !== 'object' || value === null) return 0;
  const within = Object.values(value).reduce((sum, item) => sum + countRecords(item), 0);
  return within || (Array.isArray(value) ? value.length : 0);
}

/** Of records nobody learns more from the log than how many there were. */
function loggable(url: string, value: unknown): unknown {
  return PRIVATE_PLACE.test(url) && value ? `${countRecords(value)} records` : value;
}

export function log(message: string): void {
  if (isOpenLog) ConsoleLog._onConsoleLog('NetWorkUtils', message);
}

/** The JSON text without what has a secret's name, be it a field or the first half of a pair. */
function withoutSecrets(value: unknown, secret: RegExp): string {
  const isSecretPair = (item: unknown) =>
    Array.isArray(item) && item.length === 2 && typeof item[0] === 'string' && secret.test(item[0]);
  return JSON.stringify(value, (name, item) => {
    if (secret.test(name)) return undefined;
    return Array.isArray(item) ? item.filter((part) => !isSecretPair(part)) : item;
  });
}

function place(url: string): string {
  return `${baseURL}${url.split('?')[0]}@@===>`;
}

export function logRequest(url: string, body: unknown, options: unknown): void {
  const parts = [loggable(url, body), options];
  log(place(url) + parts.map((part) => withoutSecrets(part, SECRET_SENT) ?? '').join(''));
}

export function logReply(url: string, prefix: string, reply: CloudResponse): void {
  log(place(url) + prefix + withoutSecrets({ ...reply, data: loggable(url, reply.data) }, SECRET));
}

export function logFailure(url: string, text: string): void {
  log(place(url) + text);
}
