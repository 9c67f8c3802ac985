import { TestStorage } from '../phone/testing';
import { WATCH_MODELS } from './models';
import { SimulatedWatch } from './SimulatedWatch';

const MINUTE = 60 * 1000;

it.each([1, 24 * 60])('is charged in time when somebody looks every %s minutes', (minutes) => {
  let now = new Date(2026, 2, 9).getTime();
  const end = now + 14 * 24 * 60 * MINUTE;
  const [model] = WATCH_MODELS;
  if (!model) throw new Error('There is no watch.');
  const watch = new SimulatedWatch(model, new TestStorage(), () => now);
  const levels: number[] = [];
  for (; now < end; now += minutes * MINUTE) {
    watch.live();
    levels.push(watch.state.value.battery);
  }
  expect(Math.min(...levels)).toBeGreaterThan(0);
  expect(Math.max(...levels)).toBe(100);
});
