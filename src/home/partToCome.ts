/** Stands for a part of the home tab that is not built yet: whatever is asked of it, nothing happens. */
export function partToCome<Part extends object>(): Part {
  return new Proxy({} as Part, { get: () => () => {} });
}
