function kindOf(value: unknown): string {
  if (value === null) return 'nothing';
  return Array.isArray(value) ? 'list' : typeof value;
}

/** The cloud's weather and the watch's intervals come in more than one kind, and each hour keeps its place. */
const OPEN_FIELDS: ReadonlySet<string> = new Set(['weathers', 'conditions', 'times']);

/**
 * A stored value laid over its default, or undefined when it is of another kind. Another version of the app may
 * have written it: fields that it lacks, or has as something else, are as they were before anything was stored.
 */
export function completed<Value>(stored: unknown, fallback: Value): Value | undefined {
  if (kindOf(stored) !== kindOf(fallback)) return undefined;
  if (Array.isArray(stored)) return stored.filter((entry) => entry !== null) as Value;
  if (kindOf(fallback) !== 'object') return stored as Value;

  const record: Record<string, unknown> = { ...(stored as object) };
  for (const [name, value] of Object.entries(fallback as object)) {
    const own = OPEN_FIELDS.has(name) ? record[name] : completed(record[name], value);
    record[name] = own ?? value;
  }
  return record as Value;
}
