import { WatchSettings } from '../../device/enumerations';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import type { MaybeJson } from '../../platform/native/nativeResults';

interface WatchSwitch {
  route: 'callRemindScreen' | 'brightScreen' | 'workoutDetectScreen';
  title: TranslationKey;
  question: TranslationKey;
  detail?: TranslationKey;
  refused: TranslationKey;
  /** Its name in the record that the phone keeps for each user. */
  kept?: string;
  /** The report of a watch whose wearer has turned it. */
  reportedAs?: string;
  /** Whatever the watch answers but "on" is off. */
  hasWordsForOff?: boolean;
  read: (mac: string) => Promise<MaybeJson<string[]> | null>;
  write: (mac: string, isOn: boolean) => Promise<unknown>;
  /** How many answers that waits for. */
  answers?: number;
}

const { incall_remind, call_switch, disturb_mode, bright_screen, workout_detect } = WatchSettings;
const { devicesManager } = Iot;

/** Settings of a watch with a page that is nothing but their switch. */
export const watchSwitches = {
  [incall_remind]: {
    route: 'callRemindScreen',
    title: 'incall_remind',
    question: 'turnonCallRemind',
    refused: 'openCallReminderError',
    kept: 'callRemind',
    read: () => devicesManager.getParamSetting(call_switch),
    write: async (mac, isOn) => {
      await devicesManager.setCallSwitch(mac, isOn);
      await devicesManager.setCallRemind(mac, isOn);
    },
    answers: 2,
  },
  [disturb_mode]: {
    route: 'callRemindScreen',
    title: 'disturbMode',
    question: 'disturbModeTip',
    refused: 'openDisturbError',
    kept: disturb_mode,
    reportedAs: 'disturb',
    read: () => devicesManager.getParamSetting(disturb_mode),
    write: (mac, isOn) => devicesManager.switchDisturbMode(mac, disturb_mode, isOn),
  },
  [bright_screen]: {
    route: 'brightScreen',
    title: 'brightScreen',
    question: 'brightScreenOpen',
    refused: 'openBrightError',
    kept: bright_screen,
    reportedAs: 'bright',
    read: () => devicesManager.getParamSetting(bright_screen),
    write: (mac, isOn) => devicesManager.switchDisturbMode(mac, bright_screen, isOn),
  },
  [workout_detect]: {
    route: 'workoutDetectScreen',
    title: 'workoutDetect',
    question: 'workoutDetect',
    detail: 'workoutDetect_detail',
    refused: 'device_gallery_error',
    hasWordsForOff: true,
    read: (mac) => devicesManager.queryWorkoutDetect(mac),
    write: (mac, isOn) => devicesManager.switchWorkoutDetect(mac, isOn),
  },
} as const satisfies Record<string, WatchSwitch>;

export type SwitchName = keyof typeof watchSwitches;

export const switchNamed = (name: SwitchName): WatchSwitch => watchSwitches[name];

const REPORTED: Record<string, boolean | undefined> = { '01': true, '00': false };

/** What a report of the watch says of its switches; one without a result says "off". */
export function reportedSwitch(report: { category: string; result?: string }) {
  const names = Object.keys(watchSwitches) as SwitchName[];
  const name = names.find((each) => switchNamed(each).reportedAs === report.category);
  const isOn = REPORTED[report.result ?? '00'];
  return name && isOn !== undefined ? { name, isOn } : undefined;
}
