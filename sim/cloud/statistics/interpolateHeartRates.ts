export interface HeartRate {
  time: number;
  value: number;
}

/**
 * Returns a heart rate for each step of a workout. Watches report them only every few minutes, so the values in between
 * are interpolated.
 */
export function interpolateHeartRates(
  reports: readonly HeartRate[],
  from: number,
  to: number,
  stepMs: number,
): HeartRate[] {
  const heartRates: HeartRate[] = [];
  let nextIndex = 1;
  for (let time = from; time <= to; time += stepMs) {
    while (nextIndex < reports.length && (reports[nextIndex]?.time ?? 0) < time) nextIndex++;
    const [before, after] = [reports[nextIndex - 1], reports[nextIndex]];
    if (!before || !after || time < before.time) continue;
    const elapsedShare = (time - before.time) / (after.time - before.time);
    heartRates.push({ time, value: Math.round(before.value + (after.value - before.value) * elapsedShare) });
  }
  return heartRates;
}
