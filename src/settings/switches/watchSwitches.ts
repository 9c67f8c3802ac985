/*
 * Collects, in one table, what a settings screen with a single switch needs: its route, its texts,
 * and how to read and write the value. `storedSwitches.ts` stores values under the table's keys
 * and looks entries up through `getWatchSwitch`, to resend a value or to find its key in the
 * native record. `readValue` delivers the raw answer, in the form that `parseSwitchResponse`
 * takes.
 */
import { WatchSettings } from '../../device/enumerations';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import type { MaybeJson } from '../../platform/native/nativeResults';

interface WatchSwitch {
  route: 'callRemindScreen' | 'brightScreen' | 'workoutDetectScreen';
  title: TranslationKey;
  label: TranslationKey;
  detail?: TranslationKey;
  errorKey: TranslationKey;
  /** Key in the native record of the user's settings. */
  configKey?: string;
  /** Category of the event that reports a change made on the watch. */
  eventCategory?: string;
  /** Whether all values except "on" mean "off". */
  treatsUnknownAsOff?: boolean;
  readValue: (mac: string) => Promise<MaybeJson<string[]> | null>;
  writeValue: (mac: string, isOn: boolean) => Promise<unknown>;
  /** How many responses `writeValue` waits for. */
  responseCount?: number;
}

const { incall_remind, call_switch, disturb_mode, bright_screen, workout_detect } = WatchSettings;
/**
 * Holds the object, not its methods. Each method is looked up when it is called, so a replacement
 * made later, such as with `jest.spyOn`, takes effect.
 */
const { devicesManager } = Iot;

/** Watch settings whose screen contains nothing but a switch. */
export const watchSwitches = {
  [incall_remind]: {
    route: 'callRemindScreen',
    title: 'incall_remind',
    label: 'turnonCallRemind',
    errorKey: 'openCallReminderError',
    configKey: 'callRemind',
    readValue: () => devicesManager.getParamSetting(call_switch),
    writeValue: async (mac, isOn) => {
      // The calls run in order, so if the first rejects, the second isn't sent. If either rejects,
      // the whole write has failed, and `sendPendingSwitch` keeps the value as owed.
      await devicesManager.setCallSwitch(mac, isOn);
      await devicesManager.setCallRemind(mac, isOn);
    },
    responseCount: 2,
  },
  [disturb_mode]: {
    route: 'callRemindScreen',
    title: 'disturbMode',
    label: 'disturbModeTip',
    errorKey: 'openDisturbError',
    configKey: disturb_mode,
    eventCategory: 'disturb',
    readValue: () => devicesManager.getParamSetting(disturb_mode),
    writeValue: (mac, isOn) => devicesManager.switchDisturbMode(mac, disturb_mode, isOn),
  },
  [bright_screen]: {
    route: 'brightScreen',
    title: 'brightScreen',
    label: 'brightScreenOpen',
    errorKey: 'openBrightError',
    configKey: bright_screen,
    eventCategory: 'bright',
    readValue: () => devicesManager.getParamSetting(bright_screen),
    writeValue: (mac, isOn) => devicesManager.switchDisturbMode(mac, bright_screen, isOn),
  },
  [workout_detect]: {
    route: 'workoutDetectScreen',
    title: 'workoutDetect',
    label: 'workoutDetect',
    detail: 'workoutDetect_detail',
    errorKey: 'device_gallery_error',
    treatsUnknownAsOff: true,
    readValue: (mac) => devicesManager.queryWorkoutDetect(mac),
    writeValue: (mac, isOn) => devicesManager.switchWorkoutDetect(mac, isOn),
  },
} as const satisfies Record<string, WatchSwitch>;

export type SwitchName = keyof typeof watchSwitches;

/**
 * The return type widens the entry to `WatchSwitch`. Optional fields such as `responseCount` are
 * missing from some entries, so reading them from the exact union type wouldn't compile.
 */
export const getWatchSwitch = (name: SwitchName): WatchSwitch => watchSwitches[name];
