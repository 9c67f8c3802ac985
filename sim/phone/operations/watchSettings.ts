import { HealthFuctionType, WatchSettings } from '../../../src/device/enumerations';
import type {
  HealthKeepMonitorThresholds,
  WatchSettingOperations,
} from '../../../src/platform/native/watchSettings';
import { CALL_REMINDER, METRES_PER_MILE, type SettingsState, WORKOUT_DETECTION } from '../../watch/settings';
import { CommandFailure, Refusal } from '../failures';
import type { Services } from '../services';
import { onOff } from './onOff';

/** The watch repeats which measurement it speaks of. */
const ECHOES: Readonly<Record<string, string>> = {
  [HealthFuctionType.heart_rate_detect]: '01',
  [HealthFuctionType.oxygen_detect]: '02',
  [HealthFuctionType.pressure_detect]: '04',
};

const byte = (value: number) => value.toString(16).padStart(2, '0');

const thresholdDigits = (thresholds: HealthKeepMonitorThresholds) =>
  [
    thresholds.staticHeartRateLow,
    thresholds.staticHeartRateHigh,
    thresholds.sportHeartRateHigh,
    thresholds.staticBloodOxyLow,
  ]
    .map(byte)
    .join('')
    .toUpperCase();

export function watchSettings({ simulation }: Services): WatchSettingOperations {
  const { links, kind, phone } = simulation;

  const changeUnits = async (mac: string, units: Partial<SettingsState['units']>) => {
    const watch = links.watch(mac);
    watch.changeSettings({ units: { ...watch.state.value.settings.units, ...units } });
  };

  function answerTo(key: string, settings: SettingsState): string[] {
    if (key === WatchSettings.motion_target) {
      return [settings.stepGoal, settings.distanceGoal, settings.calorieGoal].map(byte);
    }
    const reminder = settings.reminders[key];
    if (reminder) {
      const interval = kind === 'android' ? byte(reminder.interval) : String(reminder.interval);
      return [onOff(reminder.isOn), interval, String(reminder.breakStart), String(reminder.breakEnd)];
    }
    const isOn = settings.switches[key];
    if (isOn === undefined) throw new Refusal(CommandFailure.other, `The watch has no setting "${key}"`);
    const echo = ECHOES[key];
    return echo ? [echo, onOff(isOn)] : [onOff(isOn)];
  }

  return {
    setTimeFormat: (mac, time) => changeUnits(mac, { time }),
    setLengthUnit: (mac, length) => changeUnits(mac, { length }),
    setTemperatureUnit: (mac, temperature) => changeUnits(mac, { temperature }),
    setLanguageType: async (mac, language) => links.watch(mac).changeSettings({ language }),
    setUserInfo: async (mac, height, weight, age, gender) =>
      links.watch(mac).changeSettings({ body: { height, weight, age, gender } }),

    getParamSetting: async (key) => simulation.form(answerTo(key, links.watch('').state.value.settings)),

    healthFunction: async (mac, key, on) => {
      const watch = links.watch(mac);
      // The watch only takes notice of a workout on the phone.
      if (key !== HealthFuctionType.sport_detect) watch.changeSwitch(key, on);
    },

    updateUserConfig: async (key, value, userId) => {
      const { userConfigs } = phone.value;
      phone.change({ userConfigs: { ...userConfigs, [userId]: { ...userConfigs[userId], [key]: value } } });
    },
    getUserConfig: async (userId) => {
      const config = phone.value.userConfigs[userId];
      return config ? simulation.form(config) : null;
    },

    switchDisturbMode: async (mac, key, on) => links.watch(mac).changeSwitch(key, on),
    switchWorkoutDetect: async (mac, on) => links.watch(mac).changeSwitch(WORKOUT_DETECTION, on),
    queryWorkoutDetect: async (mac) =>
      simulation.form(answerTo(WORKOUT_DETECTION, links.watch(mac).state.value.settings)),
    setCallRemind: async (mac, on) => {
      links.watch(mac).changeSwitch(CALL_REMINDER, on);
      return on;
    },
    setCallSwitch: async (mac, on) => links.watch(mac).changeSwitch(WatchSettings.call_switch, on),

    sendSedenWaterReminder: async (mac, type, isOn, interval, pause) => {
      const watch = links.watch(mac);
      const reminder = {
        isOn,
        interval: Number(interval),
        breakStart: Number(pause.startTime),
        breakEnd: Number(pause.endTime),
      };
      watch.changeSettings({ reminders: { ...watch.state.value.settings.reminders, [type]: reminder } });
    },

    getHealtKeepMonitor: async (mac) => {
      const { thresholds } = links.watch(mac).state.value.settings;
      return kind === 'android' ? thresholdDigits(thresholds) : thresholds;
    },
    setHealtKeepMonitor: async (mac, thresholds) => links.watch(mac).changeSettings({ thresholds }),

    setDailyTarget: async (steps, distance, calories) => {
      const watch = links.watch('');
      const metres = watch.state.value.settings.units.length === '1' ? METRES_PER_MILE : 1000;
      watch.changeSettings({
        stepGoal: Number(steps),
        distanceGoal: Math.round(Number(distance) * metres),
        calorieGoal: Number(calories),
      });
    },
    setDailyTargetToQIV: async (goals) => {
      const values = JSON.parse(goals) as Record<string, unknown>;
      links.watch('').changeSettings({
        stepGoal: Number(values.steps),
        distanceGoal: Math.round(Number(values.distance) * 1000),
        calorieGoal: Number(values.calory),
        exerciseGoal: Number(values.moderateToHighIntensity),
        standGoal: Number(values.stand),
        activityGoal: Number(values.activityTargetTime),
        goalNotices: Object.fromEntries(
          Object.entries(values).filter((entry): entry is [string, boolean] => typeof entry[1] === 'boolean'),
        ),
      });
    },

    getInitialSleepGoalFromWatch: async (mac) => links.watch(mac).state.value.settings.sleepGoal,
    setSleepGoalToWatch: async (mac, sleepGoal) => links.watch(mac).changeSettings({ sleepGoal }),
  };
}
