/** Does the work at the first call and gives every later one the same result. A failure is tried again. */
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
