/*
 * Compares encoded records digit by digit for a run and a ride, then checks what happens to values
 * that don't fit.
 */
import { encodeWorkoutRecord, type FinishedWorkout } from './encodeWorkoutRecord';

const run: FinishedWorkout = {
  start: 1_700_000_000,
  end: 1_700_001_900,
  duration: 1800,
  sportCode: 2,
  movement: 'walk',
  heartRates: [],
  calories: 250.9,
  steps: 3000,
  metres: 5000,
  pace: 360,
};
const ride: FinishedWorkout = {
  ...run,
  end: 1_700_003_700,
  duration: 3600,
  sportCode: 5,
  movement: 'ride',
  heartRates: [128],
  calories: 604,
  metres: 20_000,
};

// Numbers are little-endian: 1800 seconds are 0x0708, written `0807`. A ride has metres per hour
// where a run has its steps, here 20,000 in both of its first fields.
it.each([
  ['a run', run, '00f1536508070200fa00b80b00008813000068010000000000006cf853650101'],
  ['a ride', ride, '00f15365100e05805c02204e0000204e0000000000000000000074ff53650101'],
])("encodes %s in the watch's format", (_, workout, record) => {
  expect(encodeWorkoutRecord(workout)).toBe(record);
});

it('writes 0 for calories that are too large, but returns undefined if the start time is missing', () => {
  // Heart rate and calories fill digits 14 to 19. The mean of 120.5 rounds to 121, `79`, but
  // 70,000 exceeds two bytes.
  expect(encodeWorkoutRecord({ ...run, heartRates: [120, 121], calories: 70_000 })?.slice(14, 20)).toBe(
    '790000',
  );
  // The duration is capped at 65,535, `ffff`, and the other fields survive.
  expect(encodeWorkoutRecord({ ...run, duration: 100_000 })).toMatch(/^00f15365ffff0200fa00b80b000088130000/);
  expect(encodeWorkoutRecord({ ...run, start: 0 })).toBeUndefined();
});
