export interface HeartRateSample {
  time: number;
  value: number;
}

/**
 * Returns heart rates at regular intervals from `from` to `to`. Watches measure them only every few minutes, so the
 * values in between are interpolated.
 */
export function interpolateHeartRates(
  samples: readonly HeartRateSample[],
  from: number,
  to: number,
  intervalMs: number,
): HeartRateSample[] {
  const heartRates: HeartRateSample[] = [];
  // The samples are in order of time, so each search for the next sample continues where the last one ended.
  let nextIndex = 1;
  for (let time = from; time <= to; time += intervalMs) {
    while (nextIndex < samples.length && (samples[nextIndex]?.time ?? 0) < time) nextIndex++;
    const [before, after] = [samples[nextIndex - 1], samples[nextIndex]];
    if (!before || !after || time < before.time) continue;
    const elapsedFraction = (time - before.time) / (after.time - before.time);
    heartRates.push({
      time,
      value: Math.round(before.value + (after.value - before.value) * elapsedFraction),
    });
  }
  return heartRates;
}
