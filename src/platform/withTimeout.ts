import { backgroundClock, type Timer } from './clock';

/** Default timeout for responses of the phone and the watch. Later responses are unlikely. */
export const DEFAULT_TIMEOUT_MS = 15_000;

const STEP_MS = 1000;

/**
 * Returns the promise's result. Fails if that takes longer than the timeout, even while the phone's screen is off.
 *
 * Native timers can't be cancelled, and they keep the phone awake. So this waits in short steps, and the phone can sleep
 * soon after the response.
 */
export function withTimeout<Result>(timeoutMs: number, promise: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    let timers: Timer[] = [];
    const clearTimers = () => timers.forEach(backgroundClock.clearTimeout);
    const startStep = (remainingMs: number) => {
      const endStep = () => {
        if (remainingMs > STEP_MS) startStep(remainingMs - STEP_MS);
        else reject(new Error('The timeout has expired.'));
      };
      clearTimers();
      timers = [
        backgroundClock.setTimeout(endStep, Math.min(remainingMs, STEP_MS)),
        // Keeps the phone awake until the next step has started.
        backgroundClock.setTimeout(() => {}, 2 * STEP_MS),
      ];
    };
    startStep(timeoutMs);
    void promise.then(resolve, reject).finally(clearTimers);
  });
}
