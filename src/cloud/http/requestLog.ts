import { ConsoleLog } from '../../platform/ConsoleLog';
import { baseURL } from '../UrlUtils';
import type { CloudResponse } from './types';

/** Whether to log requests and responses. */
export const isOpenLog = true;

const SECRET_RESPONSE_FIELD = /token|password|secret|signature|auth|key/i;
/** In requests, `code` is a verification or authorization code. In responses, it is only the status. */
const SECRET_REQUEST_FIELD = /token|password|secret|signature|auth|key|^code$/i;

/** Paths whose data is about the user's health or location. */
const PRIVATE_PATH = /\/(function|sport|statistics|weather)\//;

/** Counts the records in all lists, including nested ones. */
function countRecords(value: unknown): number {
  if (typeof value !== 'object' || value === null) return 0;
  const nestedCount = Object.values(value).reduce((sum, item) => sum + countRecords(item), 0);
  return nestedCount || (Array.isArray(value) ? value.length : 0);
}

/** Replaces private records by their number. */
function hideRecords(url: string, value: unknown): unknown {
  return PRIVATE_PATH.test(url) && value ? `${countRecords(value)} records` : value;
}

export function log(message: string): void {
  if (isOpenLog) ConsoleLog._onConsoleLog('NetWorkUtils', message);
}

/** Returns JSON without secret fields. Pairs of a secret name and its value are left out, too. */
function stringifyWithoutSecrets(value: unknown, secretField: RegExp): string {
  const isSecretPair = (item: unknown) =>
    Array.isArray(item) && item.length === 2 && typeof item[0] === 'string' && secretField.test(item[0]);
  return JSON.stringify(value, (name, item) => {
    if (secretField.test(name)) return undefined;
    return Array.isArray(item) ? item.filter((part) => !isSecretPair(part)) : item;
  });
}

function formatUrl(url: string): string {
  return `${baseURL}${url.split('?')[0]}@@===>`;
}

export function logRequest(url: string, body: unknown, options: unknown): void {
  const loggedValues = [hideRecords(url, body), options];
  log(
    formatUrl(url) +
      loggedValues.map((value) => stringifyWithoutSecrets(value, SECRET_REQUEST_FIELD) ?? '').join(''),
  );
}

export function logResponse(url: string, prefix: string, response: CloudResponse): void {
  log(
    formatUrl(url) +
      prefix +
      stringifyWithoutSecrets({ ...response, data: hideRecords(url, response.data) }, SECRET_RESPONSE_FIELD),
  );
}

export function logFailure(url: string, text: string): void {
  log(formatUrl(url) + text);
}
