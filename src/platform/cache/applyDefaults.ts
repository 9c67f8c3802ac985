function getType(value: unknown): string {
  if (value === null) return 'nothing';
  return Array.isArray(value) ? 'list' : typeof value;
}

/**
 * These fields can have values of several types. Null entries in their lists are kept, because the index of an entry is
 * its hour.
 */
const FIELDS_OF_ANY_TYPE: ReadonlySet<string> = new Set(['weathers', 'conditions', 'times']);

/**
 * Merges a stored value into its default value. Returns undefined if their types differ. Fields that are missing or
 * have another type get their default value, because another version of the app may have stored the record.
 */
export function applyDefaults<Value>(stored: unknown, defaultValue: Value): Value | undefined {
  if (getType(stored) !== getType(defaultValue)) return undefined;
  if (Array.isArray(stored)) return stored.filter((entry) => entry !== null) as Value;
  if (getType(defaultValue) !== 'object') return stored as Value;

  const completeRecord: Record<string, unknown> = { ...(stored as object) };
  for (const [name, value] of Object.entries(defaultValue as object)) {
    const storedValue = FIELDS_OF_ANY_TYPE.has(name)
      ? completeRecord[name]
      : applyDefaults(completeRecord[name], value);
    completeRecord[name] = storedValue ?? value;
  }
  return completeRecord as Value;
}
