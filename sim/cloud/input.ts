/*
 * Reads values out of untyped input and throws what wrongParameter returns when a value doesn't
 * fit. The named readers build on optionalText, so a missing field and null both count as empty
 * text there; text and macAddress then refuse it.
 */
import { wrongParameter } from './envelope';

/** Readers for what comes from outside: a value of the right kind, or a refusal. */
function field(source: unknown, name: string): unknown {
  return typeof source === 'object' && source !== null
    ? (source as Record<string, unknown>)[name]
    : undefined;
}

export function optionalText(source: unknown, name: string): string {
  const value = field(source, name) ?? '';
  // A number such as 5 becomes "5", while false or an object is refused below.
  if (typeof value === 'number') return String(value);
  if (typeof value !== 'string') throw wrongParameter(name);
  return value;
}

export function text(source: unknown, name: string): string {
  const value = optionalText(source, name);
  if (value === '') throw wrongParameter(name);
  return value;
}

/**
 * The fallback replaces only missing or empty text: "1.5" is refused even if there is a fallback.
 */
export function wholeNumber(source: unknown, name: string, fallback?: number): number {
  const written = optionalText(source, name);
  if (written === '' && fallback !== undefined) return fallback;
  const value = Number(written);
  // Number('') is 0, so empty text needs a check of its own.
  if (written === '' || !Number.isSafeInteger(value)) throw wrongParameter(name);
  return value;
}

export function list(value: unknown, name: string): unknown[] {
  if (!Array.isArray(value)) throw wrongParameter(name);
  return value;
}

export function record(value: unknown, name: string): Record<string, unknown> {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) throw wrongParameter(name);
  return value as Record<string, unknown>;
}

const MAC = /^[0-9a-f]{12}$/;

export function macAddress(source: unknown, name: string): string {
  const mac = text(source, name).toLowerCase();
  if (!MAC.test(mac)) throw wrongParameter(name);
  return mac;
}
