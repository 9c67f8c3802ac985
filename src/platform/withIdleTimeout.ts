import { backgroundClock, type Timer } from './clock';

/**
 * Runs a task, and aborts it through its signal if it doesn't call `onActivity` for too long, or if the caller's signal
 * is aborted.
 */
export async function withIdleTimeout<Result>(
  idleTimeoutMs: number | undefined,
  task: (signal: AbortSignal, onActivity: () => void) => Promise<Result>,
  callerSignal?: AbortSignal,
): Promise<Result> {
  const controller = new AbortController();
  const abortTask = () => controller.abort();
  // Unlike the time of day, `performance.now()` stays right if the user changes the phone's clock.
  let deadline = 0;
  const extendDeadline = () => {
    deadline = performance.now() + (idleTimeoutMs ?? 0);
  };
  let timer: Timer | undefined;
  // Native timers can't be cancelled. So this starts one timer at a time, and not one after each activity.
  const startTimer = () => {
    const remainingMs = Math.ceil(deadline - performance.now());
    if (remainingMs > 0) timer = backgroundClock.setTimeout(startTimer, remainingMs);
    else abortTask();
  };
  extendDeadline();
  if (idleTimeoutMs !== undefined) startTimer();
  if (callerSignal?.aborted) abortTask();
  callerSignal?.addEventListener('abort', abortTask);
  try {
    return await task(controller.signal, extendDeadline);
  } finally {
    if (timer !== undefined) backgroundClock.clearTimeout(timer);
    callerSignal?.removeEventListener('abort', abortTask);
  }
}
