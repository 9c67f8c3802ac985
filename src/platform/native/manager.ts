/**
 * A manager offers each operation of its native module under the module's own name, with the same arguments
 * and the same result; `adapted` holds the few that differ.
 */
export function manager<Native extends object, Adapted extends object>(
  native: Native,
  adapted: Adapted,
): Adapted & Omit<Native, keyof Adapted>;
export function manager<Native extends object>(native: Native): Native;
export function manager(native: Record<string, unknown>, adapted: Record<string, unknown> = {}) {
  return new Proxy(adapted, {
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
export function unanswered(operation: () => unknown): void {
  (async () => operation())().catch(() => {});
}
