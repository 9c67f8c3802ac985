import { backgroundClock, type Timer } from './clock';

/** Default timeout for responses of the phone and the watch. Later responses are unlikely. */
export const DEFAULT_TIMEOUT_MS = 15_000;

const CHECK_INTERVAL_MS = 1000;

/**
 * Returns the promise's result. Fails if that takes longer than the timeout, even while the phone's screen is off.
 *
 * Native timers keep the phone awake and can't be cancelled. So this starts short ones until the response has arrived.
 * The timeout is rounded up to a full second.
 */
export function withTimeout<Result>(timeoutMs: number, promise: Promise<Result>): Promise<Result> {
  // Unlike the time of day, `performance.now()` stays right if the user changes the phone's clock. Timers may end up to
  // a millisecond too early.
  const deadline = performance.now() + timeoutMs - 1;
  return new Promise((resolve, reject) => {
    let timers: Timer[] = [];
    const clearTimers = () => timers.forEach(backgroundClock.clearTimeout);
    const startTimers = () => {
      clearTimers();
      timers = [
        backgroundClock.setTimeout(checkDeadline, CHECK_INTERVAL_MS),
        // Keeps the phone awake until `checkDeadline` has started the next timers.
        backgroundClock.setTimeout(() => {}, 2 * CHECK_INTERVAL_MS),
      ];
    };
    const checkDeadline = () => {
      if (performance.now() < deadline) startTimers();
      else reject(new Error('The timeout has expired.'));
    };
    startTimers();
    void promise.then(resolve, reject).finally(clearTimers);
  });
}
