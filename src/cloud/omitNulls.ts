/** Each hour of the weather and each day of a month stands in its own place, also when there is nothing to tell of it. */
const INDEXED_LISTS: ReadonlySet<string> = new Set(['forecast24hours', 'count_step']);

/** An answer in which what is null counts as left out, be it a field or the entry of a list. */
export function omitNulls<Data>(data: Data): Data {
  return removeNulls(data) as Data;
}

function removeNulls(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) {
    const entries = INDEXED_LISTS.has(name) ? value : value.filter((entry) => entry !== null);
    return entries.map((entry) => entry && removeNulls(entry));
  }
  if (typeof value !== 'object') return value;
  if (value === null) return undefined;
  const fields = Object.entries(value).filter(([, field]) => field !== null);
  return Object.fromEntries(fields.map(([key, field]) => [key, removeNulls(field, key)]));
}
