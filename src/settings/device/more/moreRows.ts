/*
 * Lists a group of settings rows as data and picks those that suit a watch model. Opening a row
 * either hands its type to openSwitch or, for finding the watch, goes to a page or rings directly.
 * The rows keep no state: navigation, params and the way to show a message are passed in with each
 * call.
 */
import { WatchAppearanceType, WatchSettings } from '../../../device/enumerations';
import { Iot } from '../../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { openSwitch } from '../../switches/SwitchScreen';
import type { SettingRow } from '../settingRow';

const { square1, square2 } = WatchAppearanceType;

/** Settings that are seldom changed. */
const moreRows: readonly SettingRow[] = [
  {
    type: WatchSettings.find_device,
    icon: 'deviceMoreSearchIcon',
    title: 'find_device',
    needsWatch: true,
    open: async ({ navigation, withUser: { mac, pid } }, tell) => {
      // Only square2 leaves here, so it gets neither the direct ring command nor the tip.
      if (pid === square2) return navigation.navigate('findDeviceScreen', { mac, pid });
      // The others ring for a moment and stop by themselves.
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.findDevice(mac));
      // Passes a key, not a finished text. The await above makes sure that the tip isn't shown
      // when the call rejects.
      tell('order_tip');
    },
  },
  {
    type: WatchSettings.disturb_mode,
    icon: 'deviceMoreDisturbModeIcon',
    title: 'disturbMode',
    needsWatch: true,
    open: ({ navigation, withUser }) => openSwitch(navigation, WatchSettings.disturb_mode, withUser),
  },
  {
    type: WatchSettings.bright_screen,
    icon: 'deviceMoreBrightScreenIcon',
    title: 'brightScreen',
    needsWatch: true,
    open: ({ navigation, withUser }) => openSwitch(navigation, WatchSettings.bright_screen, withUser),
  },
  {
    type: WatchSettings.workout_detect,
    icon: 'workoutDetectIcon',
    title: 'workoutDetect',
    needsWatch: true,
    open: ({ navigation, withUser }) => openSwitch(navigation, WatchSettings.workout_detect, withUser),
  },
];

/** The first model notices no workouts by itself. */
export const moreRowsOf = (pid: string) =>
  moreRows.filter(({ type }) => type !== WatchSettings.workout_detect || pid !== square1);
