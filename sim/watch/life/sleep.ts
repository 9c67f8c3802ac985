/*
 * Splits a sleep into stages and encodes it as one record. Turns of light, deep, light and REM
 * sleep follow each other, sometimes with a short time awake, until the span is used up.
 */
import { between, chance } from '../chance';
import { encodeSleep, SleepStage, type SleepStageItem } from '../records';

/** One turn of sleep, and how long each stage of it lasts at least and at most. */
const TURN: readonly [SleepStage, number, number][] = [
  [SleepStage.light, 15, 30],
  [SleepStage.deep, 15, 40],
  [SleepStage.light, 10, 25],
  [SleepStage.rem, 8, 30],
];

/** The stages between two instants, in whole minutes. */
export function sleepStages(seed: string, from: number, to: number): SleepStageItem[] {
  const stages: SleepStageItem[] = [];
  let left = Math.round((to - from) / 60_000);
  let start = Math.round(from / 1000);
  const add = (stage: SleepStage, wanted: number) => {
    // The last stage is cut to what is left, so the lengths add up to the whole span. With 12
    // minutes left, a wish for 24 gives 12 and later ones add nothing.
    const minutes = Math.min(Math.round(wanted), left);
    if (minutes <= 0) return;
    stages.push({ stage, start, minutes });
    start += minutes * 60;
    left -= minutes;
  };

  for (let turn = 0; left > 0; turn++) {
    for (const [stage, shortest, longest] of TURN) {
      add(stage, between(shortest, longest, seed, from, turn, stages.length));
    }
    // At most 9 minutes awake with more than 30 left means that a sleep never ends awake.
    const wakesUp = left > 30 && chance(seed, from, turn, 'awake') < 0.4;
    if (wakesUp) add(SleepStage.awake, between(2, 9, seed, from, turn, 'awake for'));
  }
  return stages;
}

/**
 * The span must round to at least one minute, because `encodeSleep` throws without stages.
 */
export function sleepRecord(seed: string, from: number, to: number): string {
  return encodeSleep(sleepStages(seed, from, to), Math.round(between(70, 98, seed, from, 'breath')));
}
