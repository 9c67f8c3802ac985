export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

/** What else the machine does only ever adds to a time. */
export const getShortestTime = (times: readonly number[]) => Math.min(...times);

/** Ratios of two things measured in one run say the same on a slow and on a fast machine. */
export function reportRatio(label: string, ratio: number, limit: number): void {
  const isGood = ratio <= limit;
  console.log(`${isGood ? 'ok  ' : 'SLOW'}  ${ratio.toFixed(2)} (at most ${limit})  ${label}`);
  if (!isGood) process.exitCode = 1;
}

/** Counts say the same on every machine. */
export function reportCount(label: string, count: number, limit: number): void {
  const isGood = count <= limit;
  console.log(`${isGood ? 'ok  ' : 'MANY'}  ${count} (at most ${limit})  ${label}`);
  if (!isGood) process.exitCode = 1;
}
