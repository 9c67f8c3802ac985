function kindOf(value: unknown): string {
  if (value === null) return 'nothing';
  return Array.isArray(value) ? 'list' : typeof value;
}

/**
 * A stored value laid over its default, or undefined when it is of another kind. Another version of the app may
 * have written it: fields that it lacks, or has as something else, are as they were before anything was stored.
 */
export function completed<Value>(stored: unknown, fallback: Value): Value | undefined {
  if (kindOf(stored) !== kindOf(fallback)) return undefined;
  if (kindOf(fallback) !== 'object') return stored as Value;

  const record: Record<string, unknown> = { ...(stored as object) };
  for (const [name, value] of Object.entries(fallback as object)) {
    record[name] = completed(record[name], value) ?? value;
  }
  return record as Value;
}
