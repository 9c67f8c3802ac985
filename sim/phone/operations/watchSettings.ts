/*
 * Builds the operations that read and change the settings of a simulated watch. Setters look the
 * watch up through `connections` and hand `updateSettings` the part that changes, or flip a single
 * switch with `setSwitch`. Reads of a parameter go through `encodeSettingValues`, which turns the
 * stored state into a list of strings that `toMaybeJson` then passes on. User configs are the
 * exception: they live in `phoneState`, so they need no connected watch. The platform matters in
 * two reads, where Android gets hexadecimal text.
 */
import { HealthFuctionType, WatchSettings } from '../../../src/device/enumerations';
import type {
  HealthKeepMonitorThresholds,
  WatchSettingOperations,
} from '../../../src/platform/native/watchSettings';
import {
  CALL_REMINDER_KEY,
  METRES_PER_MILE,
  type SettingsState,
  WORKOUT_DETECTION_KEY,
} from '../../watch/settings';
import { CommandFailureCode, OperationFailure } from '../failures';
import type { Services } from '../services';
import { encodeSwitch } from './encodeSwitch';

/** When the watch returns the switch of a measurement, it starts with this code. */
const MEASUREMENT_CODES: Readonly<Record<string, string>> = {
  [HealthFuctionType.heart_rate_detect]: '01',
  [HealthFuctionType.oxygen_detect]: '02',
  [HealthFuctionType.pressure_detect]: '04',
};

/**
 * Pads to two digits but doesn't shorten: 10 becomes '0a', while 8000 becomes '1f40'. Letters stay
 * lower case, so a caller that needs capitals has to convert them.
 */
const toHexByte = (value: number) => value.toString(16).padStart(2, '0');

/**
 * The values are joined without separators, so a reader can tell them apart only by position, and
 * the order of the list must not change. For example, 50, 120, 180 and 90 give '3278B45A'.
 */
const encodeThresholds = (thresholds: HealthKeepMonitorThresholds) =>
  [
    thresholds.staticHeartRateLow,
    thresholds.staticHeartRateHigh,
    thresholds.sportHeartRateHigh,
    thresholds.staticBloodOxyLow,
  ]
    .map(toHexByte)
    .join('')
    .toUpperCase();

export function createWatchSettingOperations({ simulation }: Services): WatchSettingOperations {
  const { connections, os, phoneState } = simulation;

  // Copies the current units before it applies the new one, because `units` is replaced as a whole
  // object. Without the copy, setting the time format would drop the length and temperature units.
  const updateUnits = async (mac: string, units: Partial<SettingsState['units']>) => {
    const watch = connections.getConnectedWatch(mac);
    watch.updateSettings({ units: { ...watch.state.value.settings.units, ...units } });
  };

  // Tries the goals first, then the reminders, then the switches, and the shape of the result
  // depends on which of them matches. A key that is in none of them throws, which rejects the
  // promise of the async operation that asked.
  function encodeSettingValues(key: string, settings: SettingsState): string[] {
    if (key === WatchSettings.motion_target) {
      return [settings.stepGoal, settings.distanceGoal, settings.calorieGoal].map(toHexByte);
    }
    const reminder = settings.reminders[key];
    if (reminder) {
      // Android gets the interval in hexadecimal and iOS in decimal: 60 minutes become '3c' or
      // '60'. The break times are decimal on both.
      const interval = os === 'android' ? toHexByte(reminder.interval) : String(reminder.interval);
      return [encodeSwitch(reminder.isOn), interval, String(reminder.breakStart), String(reminder.breakEnd)];
    }
    const isOn = settings.switches[key];
    // Compares with `undefined` because `false` is a valid value: a switch that is off must be
    // encoded, not reported as unknown.
    if (isOn === undefined)
      throw new OperationFailure(CommandFailureCode.other, `The watch has no setting "${key}"`);
    // Switches of measurements get their code in front, so heart rate detection gives two values,
    // '01' and the switch. The others give just the switch.
    const measurementCode = MEASUREMENT_CODES[key];
    return measurementCode ? [measurementCode, encodeSwitch(isOn)] : [encodeSwitch(isOn)];
  }

  return {
    setTimeFormat: (mac, time) => updateUnits(mac, { time }),
    setLengthUnit: (mac, length) => updateUnits(mac, { length }),
    setTemperatureUnit: (mac, temperature) => updateUnits(mac, { temperature }),
    setLanguageType: async (mac, language) => connections.getConnectedWatch(mac).updateSettings({ language }),
    setUserInfo: async (mac, height, weight, age, gender) =>
      connections.getConnectedWatch(mac).updateSettings({ body: { height, weight, age, gender } }),

    getParamSetting: async (key) =>
      simulation.toMaybeJson(
        encodeSettingValues(key, connections.getConnectedWatch('').state.value.settings),
      ),

    healthFunction: async (mac, key, isOn) => {
      // The watch is looked up before the key is checked, so the lookup also happens for
      // `sport_detect`, which changes nothing on the watch.
      const watch = connections.getConnectedWatch(mac);
      // `sport_detect` isn't a switch. It informs the watch about a workout on the phone.
      if (key !== HealthFuctionType.sport_detect) watch.setSwitch(key, isOn);
    },

    updateUserConfig: async (key, value, userId) => {
      const { userConfigs } = phoneState.value;
      // Both levels are copied, so other users and the user's other keys survive. The first write
      // for a user works too, as spreading `undefined` adds nothing.
      phoneState.update({
        userConfigs: { ...userConfigs, [userId]: { ...userConfigs[userId], [key]: value } },
      });
    },
    getUserConfig: async (userId) => {
      const config = phoneState.value.userConfigs[userId];
      return config ? simulation.toMaybeJson(config) : null;
    },

    switchDisturbMode: async (mac, key, isOn) => connections.getConnectedWatch(mac).setSwitch(key, isOn),
    switchWorkoutDetect: async (mac, isOn) =>
      connections.getConnectedWatch(mac).setSwitch(WORKOUT_DETECTION_KEY, isOn),
    queryWorkoutDetect: async (mac) =>
      simulation.toMaybeJson(
        encodeSettingValues(WORKOUT_DETECTION_KEY, connections.getConnectedWatch(mac).state.value.settings),
      ),
    setCallRemind: async (mac, isOn) => {
      connections.getConnectedWatch(mac).setSwitch(CALL_REMINDER_KEY, isOn);
      return isOn;
    },
    setCallSwitch: async (mac, isOn) =>
      connections.getConnectedWatch(mac).setSwitch(WatchSettings.call_switch, isOn),

    sendSedenWaterReminder: async (mac, reminderKey, isOn, interval, noonBreak) => {
      const watch = connections.getConnectedWatch(mac);
      // `Number` turns the arguments into the numeric form that `encodeSettingValues` expects when
      // it reads the reminder back under the same key. The reminder is replaced completely, while
      // the spread below keeps those with other keys.
      const reminder = {
        isOn,
        interval: Number(interval),
        breakStart: Number(noonBreak.startTime),
        breakEnd: Number(noonBreak.endTime),
      };
      watch.updateSettings({
        reminders: { ...watch.state.value.settings.reminders, [reminderKey]: reminder },
      });
    },

    getHealtKeepMonitor: async (mac) => {
      const { thresholds } = connections.getConnectedWatch(mac).state.value.settings;
      return os === 'android' ? encodeThresholds(thresholds) : thresholds;
    },
    setHealtKeepMonitor: async (mac, thresholds) =>
      connections.getConnectedWatch(mac).updateSettings({ thresholds }),

    setDailyTarget: async (steps, distance, calories) => {
      const watch = connections.getConnectedWatch('');
      // Distances are stored in metres, whatever unit the wearer uses. With length unit '1' the
      // input counts as miles, otherwise as kilometres, so 5 becomes 5000. Rounding matters
      // because `encodeSettingValues` writes the goal in hexadecimal, where a fraction would add
      // digits after a point.
      const metresPerUnit = watch.state.value.settings.units.length === '1' ? METRES_PER_MILE : 1000;
      watch.updateSettings({
        stepGoal: Number(steps),
        distanceGoal: Math.round(Number(distance) * metresPerUnit),
        calorieGoal: Number(calories),
      });
    },
    setDailyTargetToQIV: async (goalsJson) => {
      // Malformed JSON throws here, before the watch is touched, so the old goals stay as they
      // are.
      const parsedGoals = JSON.parse(goalsJson) as Record<string, unknown>;
      // Distance counts as kilometres here, regardless of the watch's length unit. Entries with a
      // boolean value are collected in `goalNotices` under their own keys, so a new notice flag in
      // the JSON needs no change here.
      connections.getConnectedWatch('').updateSettings({
        stepGoal: Number(parsedGoals.steps),
        distanceGoal: Math.round(Number(parsedGoals.distance) * 1000),
        calorieGoal: Number(parsedGoals.calory),
        exerciseGoal: Number(parsedGoals.moderateToHighIntensity),
        standGoal: Number(parsedGoals.stand),
        activityGoal: Number(parsedGoals.activityTargetTime),
        goalNotices: Object.fromEntries(
          Object.entries(parsedGoals).filter(
            (entry): entry is [string, boolean] => typeof entry[1] === 'boolean',
          ),
        ),
      });
    },

    getInitialSleepGoalFromWatch: async (mac) =>
      connections.getConnectedWatch(mac).state.value.settings.sleepGoal,
    setSleepGoalToWatch: async (mac, sleepGoal) =>
      connections.getConnectedWatch(mac).updateSettings({ sleepGoal }),
  };
}
