import { backgroundClock } from './clock';

/** Default timeout for responses of the phone and the watch. Later responses are unlikely. */
export const DEFAULT_TIMEOUT_MS = 15_000;

/** Returns the promise's result. Fails if that takes longer than the timeout, even while the phone's screen is off. */
export function withTimeout<Result>(timeoutMs: number, promise: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = backgroundClock.setTimeout(() => reject(new Error('The timeout has expired.')), timeoutMs);
    void promise.then(resolve, reject).finally(() => backgroundClock.clearTimeout(timer));
  });
}
