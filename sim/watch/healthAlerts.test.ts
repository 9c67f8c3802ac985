/*
 * Checks the title of the alert that one measurement gives, first with normal limits and then with
 * limits that switch the alerts off. Each row runs again with no switches set, and then no alert
 * may come.
 */
import { getHealthAlert } from './healthAlerts';
import { createDefaultSettings } from './settings';

const thresholds = {
  staticHeartRateHigh: 120,
  staticHeartRateLow: 45,
  sportHeartRateHigh: 185,
  staticBloodOxyLow: 90,
};
const switchedOff = {
  staticHeartRateHigh: 255,
  staticHeartRateLow: 0,
  sportHeartRateHigh: 255,
  staticBloodOxyLow: 0,
};

// A value equal to its limit is still normal: 120 and 90 give nothing, while 121 and 89 do. A low
// heart rate counts only at rest.
it.each([
  ['heart rate at rest', 121, thresholds, 'High heart rate'],
  ['heart rate at rest', 120, thresholds, undefined],
  ['heart rate at rest', 44, thresholds, 'Low heart rate'],
  ['heart rate in motion', 44, thresholds, undefined],
  ['heart rate in motion', 186, thresholds, 'High heart rate'],
  ['blood oxygen', 89, thresholds, 'Low blood oxygen'],
  ['blood oxygen', 90, thresholds, undefined],
  ['heart rate at rest', 250, switchedOff, undefined],
  ['blood oxygen', 70, switchedOff, undefined],
] as const)('returns the alert for a %s of %i: %s', (type, value, selectedThresholds, title) => {
  const settings = { ...createDefaultSettings(), thresholds: selectedThresholds };
  expect(getHealthAlert({ type, value }, settings)?.title).toBe(title);
  expect(getHealthAlert({ type, value }, { ...settings, switches: {} })).toBeUndefined();
});
