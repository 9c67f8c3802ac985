/*
 * Describes a group of settings rows as data and selects those that fit a watch model. A row's
 * open function receives a context with the navigation and the params, so the rows hold no state
 * of their own. Errors aren't caught here: openSetting awaits open, logs a failure and shows a
 * toast.
 */
import { toastShort } from '../../../app/widgets/toast';
import { WatchAppearanceType, WatchSettings } from '../../../device/enumerations';
import { isSecondWatchModel } from '../../../device/isSecondWatchModel';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { openSwitchScreen } from '../../switches/SwitchScreen';
import type { SettingRow } from '../settingRow';

/** Settings that are rarely changed. */
const additionalSettingRows: readonly SettingRow[] = [
  {
    type: WatchSettings.find_device,
    icon: 'deviceMoreSearchIcon',
    title: 'find_device',
    needsConnection: true,
    open: async ({ navigation, paramsWithUserId: { mac, pid } }) => {
      // Returning here keeps the direct ring command and its toast for the other models.
      if (isSecondWatchModel(pid)) return navigation.navigate('findDeviceScreen', { mac, pid });
      // Other watches ring for a moment and stop by themselves.
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.findDevice(mac));
      // Reached only after the call has resolved. If it rejects, this tip is skipped and
      // openSetting shows the error instead.
      toastShort(Strings('order_tip'));
    },
  },
  {
    type: WatchSettings.disturb_mode,
    icon: 'deviceMoreDisturbModeIcon',
    title: 'disturbMode',
    needsConnection: true,
    // The result is returned, not dropped, so that openSetting can also catch a promise that
    // rejects later.
    open: ({ navigation, paramsWithUserId }) =>
      openSwitchScreen(navigation, WatchSettings.disturb_mode, paramsWithUserId),
  },
  {
    type: WatchSettings.bright_screen,
    icon: 'deviceMoreBrightScreenIcon',
    title: 'brightScreen',
    needsConnection: true,
    open: ({ navigation, paramsWithUserId }) =>
      openSwitchScreen(navigation, WatchSettings.bright_screen, paramsWithUserId),
  },
  {
    type: WatchSettings.workout_detect,
    icon: 'workoutDetectIcon',
    title: 'workoutDetect',
    needsConnection: true,
    // For square1 the filter below removes this row and leaves three; any other pid gets all four,
    // in the same order.
    open: ({ navigation, paramsWithUserId }) =>
      openSwitchScreen(navigation, WatchSettings.workout_detect, paramsWithUserId),
  },
];

/** Returns the rows for a watch model. The first model can't detect workouts. */
export const getAdditionalSettingRows = (pid: string) =>
  additionalSettingRows.filter(
    ({ type }) => type !== WatchSettings.workout_detect || pid !== WatchAppearanceType.square1,
  );
