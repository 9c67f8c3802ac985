/*
 * Turns untyped parts of a request into strings, integers, arrays, objects and MAC addresses, and
 * throws a RequestFailure naming the parameter when that is impossible. The readers build on each
 * other: getField gives undefined for a source that is not an object, readOptionalString turns
 * this into an empty string, and the stricter readers then reject the empty string or replace it
 * by a fallback.
 */
import { invalidParameterFailure } from './responses';

// The functions in this file read values from a request. If a value has the wrong type, the request is rejected.

function getField(source: unknown, name: string): unknown {
  return typeof source === 'object' && source !== null
    ? (source as Record<string, unknown>)[name]
    : undefined;
}

export function readOptionalString(source: unknown, name: string): string {
  const value = getField(source, name) ?? '';
  if (typeof value === 'number') return String(value);
  if (typeof value !== 'string') throw invalidParameterFailure(name);
  return value;
}

export function readString(source: unknown, name: string): string {
  const value = readOptionalString(source, name);
  if (value === '') throw invalidParameterFailure(name);
  return value;
}

export function readInteger(source: unknown, name: string, fallback?: number): number {
  const text = readOptionalString(source, name);
  if (text === '' && fallback !== undefined) return fallback;
  const value = Number(text);
  // Number('') is 0, so the empty text is tested separately; otherwise a missing parameter without
  // a fallback would be read as 0. '12' gives 12, while '1.5' and 'abc' are rejected.
  if (text === '' || !Number.isSafeInteger(value)) throw invalidParameterFailure(name);
  return value;
}

export function requireArray(value: unknown, name: string): unknown[] {
  if (!Array.isArray(value)) throw invalidParameterFailure(name);
  return value;
}

export function requireObject(value: unknown, name: string): Record<string, unknown> {
  if (typeof value !== 'object' || value === null || Array.isArray(value))
    throw invalidParameterFailure(name);
  return value as Record<string, unknown>;
}

const MAC_PATTERN = /^[0-9a-f]{12}$/;

export function readMac(source: unknown, name: string): string {
  const mac = readString(source, name).toLowerCase();
  if (!MAC_PATTERN.test(mac)) throw invalidParameterFailure(name);
  return mac;
}
