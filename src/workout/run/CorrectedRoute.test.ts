/*
 * Checks that a far jump after ten minutes of silence still counts when more positions from there
 * arrive at the same moment.
 */
import { CorrectedRoute } from './CorrectedRoute';

it('keeps a distant place if the phone then reports several positions at once', () => {
  const route = new CorrectedRoute(() => 0);
  const addPositions = (activeMs: number, latitudes: number[]) => {
    for (const latitude of latitudes)
      route.add({ latitude, longitude: 1, timeStamp: '' }, { steps: 0, activeMs, time: activeMs });
  };
  addPositions(0, [51]);
  addPositions(600_000, [51.02, 51.0203, 51.0206, 51.0209]);
  expect(route.points).toHaveLength(5);
  // 0.0209 degrees of latitude are about 2324 metres.
  expect(Math.round(route.getMetresAt({ steps: 0, activeMs: 600_000, time: 600_000 }))).toBe(2324);
});
