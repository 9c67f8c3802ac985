/**
 * Creates an object with all operations of a native module. `overrides` contains the operations that differ from the
 * module's own.
 */
export function createManager<Native extends object, Adapted extends object>(
  native: Native,
  overrides: Adapted,
): Adapted & Omit<Native, keyof Adapted>;
export function createManager<Native extends object>(native: Native): Native;
export function createManager(native: Record<string, unknown>, overrides: Record<string, unknown> = {}) {
  return new Proxy(overrides, {
    get(operations, name: string) {
      if (!(name in operations) && typeof native[name] === 'function') {
        operations[name] = (...args: unknown[]) => (native[name] as Operation)(...args);
      }
      return operations[name];
    },
  });
}

type Operation = (...args: unknown[]) => unknown;

/** Runs an operation, and ignores its result and its errors. */
export function runIgnoringErrors(operation: () => unknown): void {
  (async () => operation())().catch(() => {});
}
