/**
 * Returns a function that runs the task only once, and returns the same result for every call. If the task fails, the
 * next call runs it again.
 */
export function once<Result>(task: () => Promise<Result>): () => Promise<Result> {
  let resultPromise: Promise<Result> | undefined;
  return () => {
    resultPromise ??= task().catch((error) => {
      resultPromise = undefined;
      throw error;
    });
    return resultPromise;
  };
}
