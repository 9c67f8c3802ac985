export interface Beat {
  time: number;
  value: number;
}

/**
 * The pulse of a workout as often as the watch felt it. Watches report it every few minutes only; between
 * two reports it went evenly from the one to the other.
 */
export function beatsBetween(reports: readonly Beat[], from: number, to: number, step: number): Beat[] {
  const beats: Beat[] = [];
  let next = 1;
  for (let time = from; time <= to; time += step) {
    while (next < reports.length && (reports[next]?.time ?? 0) < time) next++;
    const [before, after] = [reports[next - 1], reports[next]];
    if (!before || !after || time < before.time) continue;
    const passed = (time - before.time) / (after.time - before.time);
    beats.push({ time, value: Math.round(before.value + (after.value - before.value) * passed) });
  }
  return beats;
}
