/**
 * Runs the work with a signal that ends it when it has told no news for too long, or when the caller's own signal says
 * so. `onNews` can ask for some more time until the next.
 */
export async function withIdleTimeout<Result>(
  patienceMs: number | undefined,
  work: (signal: AbortSignal, onNews: (extraMs?: number) => void) => Promise<Result>,
  ownSignal?: AbortSignal,
): Promise<Result> {
  const abort = new AbortController();
  const end = () => abort.abort();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = (extraMs = 0) => {
    clearTimeout(timer);
    if (patienceMs !== undefined) timer = setTimeout(end, patienceMs + extraMs);
  };
  wait();
  if (ownSignal?.aborted) end();
  ownSignal?.addEventListener('abort', end);
  try {
    return await work(abort.signal, wait);
  } finally {
    clearTimeout(timer);
    ownSignal?.removeEventListener('abort', end);
  }
}
