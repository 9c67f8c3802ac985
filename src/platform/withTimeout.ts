/** Who has not answered by now will not: whoever waits may go on. */
export const DEFAULT_TIMEOUT_MS = 15_000;

/** The outcome of the work; it fails when that takes longer than it may. */
export function withTimeout<Result>(timeoutMs: number, promise: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('It took too long.')), timeoutMs);
    void promise.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
