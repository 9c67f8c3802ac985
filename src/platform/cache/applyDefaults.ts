function getType(value: unknown): string {
  if (value === null) return 'nothing';
  return Array.isArray(value) ? 'list' : typeof value;
}

/** The cloud's weather and the watch's intervals come in more than one kind, and each hour keeps its place. */
const FIELDS_OF_ANY_TYPE: ReadonlySet<string> = new Set(['weathers', 'conditions', 'times']);

/**
 * A stored value laid over its default, or undefined when it is of another kind. Another version of the app may
 * have written it: fields that it lacks, or has as something else, are as they were before anything was stored.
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
