/** Time between two frames of a smooth animation. A task that takes longer makes the app stutter. */
export const FRAME_MS = 16;

export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

/** Returns the shortest time, because other processes can only make a measurement longer. */
export const getShortestTime = (times: readonly number[]) => Math.min(...times);

/**
 * Prints a ratio of two times, and whether it is within the limit. If both times are measured, the ratio hardly depends
 * on the speed of the machine.
 */
export function reportRatio(label: string, ratio: number, limit: number): void {
  const isWithinLimit = ratio <= limit;
  console.log(`${isWithinLimit ? 'ok  ' : 'SLOW'}  ${ratio.toFixed(2)} (at most ${limit})  ${label}`);
  if (!isWithinLimit) process.exitCode = 1;
}

/** Prints a count, and whether it is within the limit. It doesn't depend on the machine. */
export function reportCount(label: string, count: number, limit: number): void {
  const isWithinLimit = count <= limit;
  console.log(`${isWithinLimit ? 'ok  ' : 'MANY'}  ${count} (at most ${limit})  ${label}`);
  if (!isWithinLimit) process.exitCode = 1;
}
