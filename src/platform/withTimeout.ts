/** Default timeout for responses of the phone and the watch. Later responses are unlikely. */
export const DEFAULT_TIMEOUT_MS = 15_000;

/** Returns the promise's result. Fails if that takes longer than the timeout. */
export function withTimeout<Result>(timeoutMs: number, promise: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The timeout has expired.')), timeoutMs);
    void promise.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
