/**
 * A manager offers each operation of its native module under the module's own name, with the same arguments
 * and the same result; `adapted` holds the few that differ.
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

/** Starts an operation whose end, good or bad, is nobody's business. */
export function runIgnoringErrors(operation: () => unknown): void {
  (async () => operation())().catch(() => {});
}
