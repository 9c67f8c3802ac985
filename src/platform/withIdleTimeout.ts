/**
 * Runs the work with a signal that ends it when it has told no news for too long, or when the caller's own signal says
 * so. `onNews` can ask for some more time until the next.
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
