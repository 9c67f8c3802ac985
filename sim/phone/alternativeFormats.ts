import { OperationFailure } from './failures';
import { getUrlParameter } from './getUrlParameter';

/** Whether the alternative formats are switched on by the URL parameter `forms=other`. */
export const areAlternativeFormatsRequested = () => getUrlParameter('forms') === 'other';

const swapNumberAndString = (value: unknown) => {
  if (typeof value === 'number') return String(value);
  return typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
};

/** Values that native modules may send as a number or as a string: certain fields, or the whole result or event. */
const SWAPPABLE_FIELDS: Readonly<Record<string, readonly string[] | 'all'>> = {
  paramsNegotiate: 'all',
  consultSppParams: 'all',
  getWorldClock: 'all',
  getTaskReminder: ['repeatType'],
  getQuickCardList: ['assemblyId', 'sportId'],
  isNotificationOpenning: ['0', '1', '2', '3', '4', '5', '6', '7'],
  ChangeDiaEvent: ['battery', 'status', 'currentDialId', 'dialId', 'result'],
  LocationEvent: ['steps'],
};

function swapFieldTypes(name: string, value: unknown): unknown {
  const fields = SWAPPABLE_FIELDS[name];
  if (!fields) return value;
  const swapField = (field: string, fieldValue: unknown) =>
    fields === 'all' || fields.includes(field) ? swapNumberAndString(fieldValue) : fieldValue;
  const isJson = typeof value === 'string' && /^[[{]/.test(value);
  const swappedValue = JSON.parse(isJson ? value : JSON.stringify(value), swapField);
  return isJson ? JSON.stringify(swappedValue) : swappedValue;
}

/**
 * Converts a result or event to its alternative format. Real native modules may use either format. By default, the
 * simulated phone doesn't use this one.
 */
export function toAlternativeFormat(name: string, value: unknown): unknown {
  if (value === null) return undefined;
  if (value instanceof OperationFailure)
    return Object.assign(value, { code: swapNumberAndString(value.code) });
  if (value === undefined) return value;
  if (name === 'ConnectEvent') {
    const event = value as { connected: boolean };
    return { ...event, connected: event.connected || 'false' };
  }
  if (name === 'DeviceBaseEvent') return { value: null, result: null, battery: null, status: null, ...value };
  return swapFieldTypes(name, value);
}
