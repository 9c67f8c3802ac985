/*
 * Checks the helpers that turn raw home data into the texts and bar sizes on the cards. Most cases
 * sit on a limit or cover absent data. One test compares the list of sports with a distance
 * against the watch protocol's own parser, so the two can't drift apart unnoticed.
 */
import { SportTagType } from '../../device/sportTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import type { HomeExerciseData } from '../homeState';
import { createHexRecord } from '../testing';
import {
  formatWorkoutDistance,
  getFilledPillCount,
  getHeartRateBar,
  getVitalityProgress,
  getWorkoutMinutes,
} from './cardValues';

/**
 * The defaults describe a walk of 5000 metres, so each case names only what differs.
 */
const createWorkout = (changes: Partial<HomeExerciseData>): HomeExerciseData => ({
  start: 0,
  sportType: 'outdoor_walking',
  exerciseValue: 5000,
  exerciseSpendTime: 0,
  exerciseKcal: 0,
  ...changes,
});

// A distance of 0 gives undefined, even for walking, while yoga gives "0" although its value is
// 5000. An absent workout also gives "0".
it.each([
  [undefined, true, '0'],
  [createWorkout({}), true, '5.00'],
  [createWorkout({}), false, '3.11'],
  [createWorkout({ exerciseValue: 5005 }), false, '3.11'],
  [createWorkout({ exerciseValue: 0 }), true, undefined],
  [createWorkout({ sportType: 'yoga' }), true, '0'],
  [createWorkout({ sportType: 'outdoor_cycling', exerciseValue: 1_234_567 }), true, '1,234.57'],
])('shows the distance of workout %#', (workout, isMetric, distance) => {
  expect(formatWorkoutDistance(workout, isMetric)).toBe(distance);
});

it('shows the distance of all sports for which the watch measures one', () => {
  // Object.values of a numeric enum also lists the member names, so the filter keeps just the
  // codes.
  const codes = Object.values(SportTagType).filter((code) => typeof code === 'number');
  const records = codes.map((code) => ({
    functionId: 87,
    functionData: createHexRecord([1], [600, 2], [code, 1], [120, 1], [90, 2], [5000], [5000], [5000]),
  }));
  const language = { strings: (key: string) => key };
  const workouts = new WatchBleProtocol()._parseSportModelRecord(records, language, false);
  // Each workout has the same 5000 metres, so the result depends on the sport alone: "5.00" if it
  // is in the list, "0" if not.
  const shownDistances = workouts.map(({ sportTypeTagValue: sportType }) => [
    sportType,
    formatWorkoutDistance(createWorkout({ sportType }), true),
  ]);
  expect(shownDistances).toEqual(
    workouts.map(({ sportTypeTagValue, distanceValue }) => [
      sportTypeTagValue,
      distanceValue === undefined ? '0' : '5.00',
    ]),
  );
});

it('rounds the duration to minutes', () => {
  // 29 seconds round down to 0 minutes and 30 round up to 1.
  const minutes = [0, 29, 30, 89].map((seconds) =>
    getWorkoutMinutes(createWorkout({ exerciseSpendTime: seconds })),
  );
  expect([getWorkoutMinutes(undefined), ...minutes]).toEqual([0, 0, 0, 1, 1]);
});

// The chart spans 40 to 180, so 30 to 200 is clipped to the full height. A range of 0 to 0 ends up
// below the chart with a negative height, and 72 to 72 has no height; neither gives a bar.
it.each([
  [30, 200, { height: 1, bottom: 0 }],
  [60, 100, { height: 40 / 140, bottom: 20 / 140 }],
  [0, 0, undefined],
  [72, 72, undefined],
])("calculates the chart's bar for heart rates from %d to %d", (minValue, maxValue, bar) => {
  expect(getHeartRateBar({ index: 0, dateTime: '', minValue, maxValue })).toEqual(bar);
});

it('calculates the progress of the vitality score, and the level of the training load', () => {
  // 500 is half a point and gets the minimum of 5%, more than the 2% for two points. 150,000 is
  // capped at 1.
  expect([undefined, 0, 500, 2000, 50_000, 150_000].map(getVitalityProgress)).toEqual([
    0, 0, 0.05, 0.02, 0.5, 1,
  ]);
  expect([undefined, -5, 0, 149, 150, 299, 300, 799, 800, 5000].map(getFilledPillCount)).toEqual([
    0, 0, 0, 1, 2, 2, 3, 3, 4, 4,
  ]);
});
