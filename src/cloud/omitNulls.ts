/** In these lists, the index stands for an hour or a day, so empty entries must stay. */
const INDEXED_LISTS: ReadonlySet<string> = new Set(['forecast24hours', 'count_step']);

/** Removes all fields and list entries that are null. */
export function omitNulls<Data>(data: Data): Data {
  return removeNulls(data) as Data;
}

function removeNulls(value: unknown, fieldName = ''): unknown {
  if (Array.isArray(value)) {
    const entries = INDEXED_LISTS.has(fieldName) ? value : value.filter((entry) => entry !== null);
    return entries.map((entry) => entry && removeNulls(entry));
  }
  if (typeof value !== 'object') return value;
  if (value === null) return undefined;
  const fields = Object.entries(value).filter(([, field]) => field !== null);
  return Object.fromEntries(fields.map(([key, field]) => [key, removeNulls(field, key)]));
}
