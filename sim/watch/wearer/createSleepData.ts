/*
 * Builds a made-up stretch of sleep between two timestamps and encodes it as the text of a watch
 * record. Stages follow a fixed cycle, repeated until the minutes run out. The random draws are
 * keyed by the wearer's seed and the local start time, not by the end time.
 */
import { encodeSleep, SleepStage, type SleepStageItem } from '../encodeRecords';
import { getLocalTimeKey, getSeededRandom, getSeededRandomBetween } from '../seededRandom';

/** One sleep cycle: each stage with its minimum and maximum length in minutes. */
const SLEEP_CYCLE: readonly [SleepStage, number, number][] = [
  [SleepStage.light, 15, 30],
  [SleepStage.deep, 15, 40],
  [SleepStage.light, 10, 25],
  [SleepStage.rem, 8, 30],
];

/** Creates the sleep stages between two timestamps, in whole minutes. */
export function createSleepStages(seed: string, from: number, to: number): SleepStageItem[] {
  const stages: SleepStageItem[] = [];
  let remainingMinutes = Math.round((to - from) / 60_000);
  const startKey = getLocalTimeKey(from);
  let start = Math.round(from / 1000);
  // Moves `start` and `remainingMinutes` together, so the stages join without gaps. With 20
  // minutes left, a wanted 27 becomes 20, and the rest of the cycle adds nothing.
  const addStage = (stage: SleepStage, wantedMinutes: number) => {
    const minutes = Math.min(Math.round(wantedMinutes), remainingMinutes);
    if (minutes <= 0) return;
    stages.push({ stage, start, minutes });
    start += minutes * 60;
    remainingMinutes -= minutes;
  };

  for (let cycleIndex = 0; remainingMinutes > 0; cycleIndex++) {
    for (const [stage, minMinutes, maxMinutes] of SLEEP_CYCLE) {
      addStage(
        stage,
        getSeededRandomBetween(minMinutes, maxMinutes, seed, startKey, cycleIndex, stages.length),
      );
    }
    // With at least 31 minutes left and at most 9 awake, sleep still follows, so the list doesn't
    // end awake.
    const wakesUp = remainingMinutes > 30 && getSeededRandom(seed, startKey, cycleIndex, 'awake') < 0.4;
    if (wakesUp)
      addStage(SleepStage.awake, getSeededRandomBetween(2, 9, seed, startKey, cycleIndex, 'awake for'));
  }
  return stages;
}

export function createSleepData(seed: string, from: number, to: number): string {
  return encodeSleep(
    createSleepStages(seed, from, to),
    Math.round(getSeededRandomBetween(70, 98, seed, getLocalTimeKey(from), 'breath')),
  );
}
