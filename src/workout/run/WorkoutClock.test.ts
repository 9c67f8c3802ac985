/*
 * Checks that repeated set-backs leave a workout's duration intact.
 */
import { systemClock } from '../../platform/clock';
import { WorkoutClock } from './WorkoutClock';

it("keeps the duration and moves the start if the phone's clock is set back", () => {
  let phoneTime = 100_000;
  const clock = new WorkoutClock({ ...systemClock, now: () => phoneTime });
  const start = clock.now();
  phoneTime += 10_000;
  expect(clock.now() - start).toBe(10_000);
  for (const setBackMs of [60_000, 5000]) {
    phoneTime -= setBackMs;
    // Without this reading, the next 10 seconds would hide part of the set-back.
    clock.now();
    phoneTime += 10_000;
    clock.now();
  }
  expect(clock.now() - start).toBe(30_000);
  // The set-backs add up to 65,000, so 100,000 becomes 35,000.
  expect(clock.toPhoneTime(start)).toBe(phoneTime - 30_000);
});
