/**
 * Runs a task, and aborts it through its signal if it doesn't call `onActivity` for too long, or if the caller's signal
 * is aborted. `onActivity` can extend the next wait by `extraMs`.
 */
export async function withIdleTimeout<Result>(
  idleTimeoutMs: number | undefined,
  task: (signal: AbortSignal, onActivity: (extraMs?: number) => void) => Promise<Result>,
  callerSignal?: AbortSignal,
): Promise<Result> {
  const controller = new AbortController();
  const abortTask = () => controller.abort();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const restartTimer = (extraMs = 0) => {
    clearTimeout(timer);
    if (idleTimeoutMs !== undefined) timer = setTimeout(abortTask, idleTimeoutMs + extraMs);
  };
  restartTimer();
  if (callerSignal?.aborted) abortTask();
  callerSignal?.addEventListener('abort', abortTask);
  try {
    return await task(controller.signal, restartTimer);
  } finally {
    clearTimeout(timer);
    callerSignal?.removeEventListener('abort', abortTask);
  }
}
