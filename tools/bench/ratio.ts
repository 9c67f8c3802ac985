export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

/** Ratios of two things measured in one run say the same on a slow and on a fast machine. */
export function reportRatio(what: string, ratio: number, limit: number): void {
  const isGood = ratio <= limit;
  console.log(`${isGood ? 'ok  ' : 'SLOW'}  ${ratio.toFixed(2)} (at most ${limit})  ${what}`);
  if (!isGood) process.exitCode = 1;
}
