/*
 * Checks that fast but possible journeys stay in the route at full length.
 */
import { WorkoutRoute } from './WorkoutRoute';

/**
 * Without steps, the distance comes from positions alone.
 */
const getProgress = (ms: number) => ({ steps: 0, activeMs: ms });

it('keeps a distant place if the phone then reports several positions at once', () => {
  const route = new WorkoutRoute(() => 0);
  const addPositions = (ms: number, latitudes: number[]) => {
    for (const latitude of latitudes) route.add({ latitude, longitude: 1, timeStamp: '' }, getProgress(ms));
  };
  addPositions(0, [51]);
  // The first 2.2 km in ten minutes are a reachable jump. The others follow after no time at all,
  // but 33 metres are too few for a jump.
  addPositions(600_000, [51.02, 51.0203, 51.0206, 51.0209]);
  expect(route.points).toHaveLength(5);
  expect(Math.round(route.getMetresAt(getProgress(600_000)))).toBe(2324);
});

it('measures all bends of a descent at 80 km/h with a position every 30 seconds', () => {
  const route = new WorkoutRoute(() => 0);
  let [latitude, longitude, ms] = [0, 10, 0];
  route.add({ latitude, longitude, timeStamp: '' }, getProgress(ms));
  for (let index = 0; index < 20; index++) {
    ms += 30_000;
    // The user starts at half the speed. Near the equator, 0.006 degrees are 667 metres in each direction.
    if (index === 0) latitude += 0.003;
    else if (index % 2 === 0) latitude += 0.006;
    else longitude += 0.006;
    // Each leg is long enough for a jump, yet 667 metres in 30 seconds are 22 m/s, below the limit
    // of 25.
    route.add({ latitude, longitude, timeStamp: '' }, getProgress(ms));
  }
  expect(route.points).toHaveLength(21);
  expect(Math.round(route.getMetresAt(getProgress(ms)))).toBe(13_010);
});
