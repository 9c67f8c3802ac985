/*
 * Holds the settings of the device tab as a table and selects the rows that fit a watch. Each row
 * states its group, the conditions for showing it, and an `open` function that gets the row
 * context and leads to a screen or, for the reset, to a dialog. `groupRowsByCard` filters the
 * table by connection, model and platform, and then splits the rest into cards. The order of the
 * table decides the order of the rows and of the cards.
 */
import { WatchSettings } from '../../../device/enumerations';
import { isSecondWatchModel } from '../../../device/isSecondWatchModel';
import { explainAndRequestPermission } from '../../../device/permissions/requestPermission';
import { Iot } from '../../../platform/native/Iot';
import type { Phone } from '../../../platform/PhoneApi';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { openSwitchScreen } from '../../switches/SwitchScreen';
import { openUpdateScreen } from '../firmware/openUpdateScreen';
import type { RowContext, SettingRow } from '../settingRow';
import type { AccountWatches } from './AccountWatches';
import type { DeviceScreenBase } from './DeviceScreenBase';

/**
 * The two extra fields serve the rows of the `watch` group, which need the state of the tab, its
 * dialogs or the update callback.
 */
interface DeviceTabRowContext extends RowContext {
  deviceScreen: DeviceScreenBase;
  watches: AccountWatches;
}

/**
 * The optional fields are restrictions or exceptions: a row without them is shown for both models
 * and both platforms, but only while the watch is connected. `needsConnection` plays no part in
 * the selection of rows.
 */
export interface DeviceTabRow extends SettingRow<DeviceTabRowContext> {
  /** Rows of the same group share a card. */
  group: 'general' | 'reminders' | 'more' | 'watch';
  /** Whether the setting exists only on the second watch model. */
  isSecondModelOnly?: true;
  /** The only platform with this setting. If left out, both have it. */
  platform?: Phone['os'];
  /** Whether the row is also shown for a disconnected watch. */
  isShownWhenDisconnected?: true;
}

/** The settings of a watch, in the order of the device tab. */
export const settingRows: readonly DeviceTabRow[] = [
  {
    type: WatchSettings.common_sports,
    icon: 'deviceCommonSportsIcon',
    title: 'common_sports_title',
    group: 'general',
    needsConnection: true,
    open: ({ navigation, paramsWithLoginInfo }) =>
      navigation.navigate('sportsListScreen', paramsWithLoginInfo),
  },
  {
    type: WatchSettings.health_monitor,
    icon: 'deviceHealthMonitorIcon',
    title: 'health_monitor',
    group: 'general',
    needsConnection: true,
    open: ({ navigation, paramsWithLoginInfo }) =>
      navigation.navigate('healthKeepMonitor', paramsWithLoginInfo),
  },
  {
    type: WatchSettings.top_contacts,
    icon: 'deviceDeviceContactIcon',
    title: 'topContacts',
    group: 'general',
    needsConnection: true,
    open: async ({ navigation, paramsWithUserId }) => {
      // If this returns a falsy value, the tap ends here and no screen opens.
      if (await explainAndRequestPermission('contacts'))
        navigation.navigate('contactsListScreen', paramsWithUserId);
    },
  },
  {
    type: WatchSettings.quick_card,
    icon: 'deviceSettingQuickCard',
    title: 'widgets',
    group: 'general',
    isSecondModelOnly: true,
    open: ({ navigation, paramsWithLoginInfo }) =>
      navigation.navigate('quickCardScreen', paramsWithLoginInfo),
  },
  {
    type: WatchSettings.notice_remind,
    icon: 'deviceNoticeRemindIcon',
    title: 'notice_remind',
    group: 'reminders',
    platform: 'android',
    // This type is in the table twice, once for each platform, with different screens. The
    // platform filter leaves one of them, so a search by type alone in the whole table could find
    // the wrong row.
    open: async ({ navigation, paramsWithUserId }) => {
      if (await explainAndRequestPermission('sms')) navigation.navigate('notifyMsgScreen', paramsWithUserId);
    },
  },
  {
    type: WatchSettings.notice_remind,
    icon: 'deviceNoticeRemindIcon',
    title: 'notice_remind',
    group: 'reminders',
    platform: 'ios',
    needsConnection: true,
    open: async ({ navigation, paramsWithUserId }) => {
      // The screen gets the pairing state as a parameter, so it's read before navigating. If the
      // call fails or times out, the screen doesn't open and the error goes to the caller of
      // `open`.
      const pairInfo = await withTimeout(
        DEFAULT_TIMEOUT_MS,
        Iot.devicesManager.getDevicePairedState(paramsWithUserId.mac),
      );
      navigation.navigate('notifyMessageScreen', { ...paramsWithUserId, pairInfo });
    },
  },
  {
    type: WatchSettings.incall_remind,
    icon: 'deviceIncallRemindIcon',
    title: 'incall_remind',
    group: 'reminders',
    needsConnection: true,
    open: async ({ navigation, paramsWithUserId }) => {
      // `openSwitchScreen` is awaited so that its failure also reaches the caller of `open`.
      if (await explainAndRequestPermission('callLogs'))
        await openSwitchScreen(navigation, WatchSettings.incall_remind, paramsWithUserId);
    },
  },
  {
    type: WatchSettings.world_clock,
    icon: 'deviceWorldClockIcon',
    title: 'world_clock',
    group: 'reminders',
    isSecondModelOnly: true,
    needsConnection: true,
    open: ({ navigation, paramsWithUserId }) => navigation.navigate('worldClockScreen', paramsWithUserId),
  },
  {
    type: WatchSettings.alarm_clock,
    icon: 'deviceAlarmClockIcon',
    title: 'alarm_clock',
    group: 'reminders',
    needsConnection: true,
    open: ({ navigation, paramsWithUserId }) => navigation.navigate('alarmListScreen', paramsWithUserId),
  },
  {
    type: WatchSettings.quick_reply,
    icon: 'quickReplyIcon',
    title: 'quick_reply',
    group: 'reminders',
    isSecondModelOnly: true,
    platform: 'android',
    needsConnection: true,
    open: ({ navigation, paramsWithUserId }) => navigation.navigate('quickReplyScreen', paramsWithUserId),
  },
  {
    type: WatchSettings.task_reminders,
    icon: 'deviceTaskReminderIcon',
    title: 'task_reminders',
    group: 'reminders',
    isSecondModelOnly: true,
    needsConnection: true,
    open: ({ navigation, paramsWithUserId }) => navigation.navigate('taskRemindersScreen', paramsWithUserId),
  },
  {
    type: WatchSettings.setting_more,
    icon: 'deviceSettingMoreIcon',
    title: 'more',
    group: 'more',
    needsConnection: true,
    open: ({ navigation, paramsWithLoginInfo }) =>
      navigation.navigate('moreSettingScreen', paramsWithLoginInfo),
  },
  {
    type: WatchSettings.user_guide,
    icon: 'deviceUseGuideIcon',
    title: 'userguide',
    group: 'watch',
    isShownWhenDisconnected: true,
    open: ({ navigation, paramsWithLoginInfo: { pid, loginInfo } }) =>
      navigation.navigate('userGuideScreen', { pid, loginInfo }),
  },
  {
    type: WatchSettings.device_update,
    icon: 'deviceDeviceUpdateIcon',
    title: 'device_update',
    group: 'watch',
    needsConnection: true,
    // The state is read at the time of the tap. Until the watch has responded, the version is
    // still empty and the battery level is -1, so `openUpdateScreen` can receive these values.
    open: ({ navigation, paramsWithUserId: { mac, pid }, deviceScreen: { state }, watches }) =>
      openUpdateScreen(navigation, {
        mac,
        pid,
        swVersion: state.firmwareVersion,
        battery: state.battery,
        otaCallback: watches._otaCallback,
      }),
  },
  {
    type: WatchSettings.about_device,
    icon: 'deviceAboutDeviceIcon',
    title: 'about_device',
    group: 'watch',
    isShownWhenDisconnected: true,
    // The row is also shown for a disconnected watch, so the version can be an empty string.
    open: ({ navigation, paramsWithUserId: { mac, pid }, deviceScreen }) =>
      navigation.navigate('aboutDeviceScreen', { mac, pid, version: deviceScreen.state.firmwareVersion }),
  },
  {
    type: WatchSettings.recover_set,
    icon: 'deviceRecoverSetIcon',
    title: 'recover_set',
    group: 'watch',
    needsConnection: true,
    // Only opens the dialog. The MAC address is passed along so that the dialog keeps referring to
    // this watch.
    open: ({ deviceScreen, paramsWithUserId: { mac } }) => deviceScreen.openDialog('reset', mac),
  },
];

interface RowConditions {
  pid: string;
  isConnected: boolean;
  platform: Phone['os'];
}

/** Returns the rows for a watch, grouped by card. */
export function groupRowsByCard({ pid, isConnected, platform }: RowConditions): DeviceTabRow[][] {
  const isSecondModel = isSecondWatchModel(pid);
  // A row must pass all three conditions. For a connected second model with an iPhone, this drops
  // the Android row for notices and `quick_reply`. For a disconnected watch, only `user_guide` and
  // `about_device` remain.
  const rows = settingRows.filter(
    (row) =>
      (isConnected || row.isShownWhenDisconnected) &&
      (isSecondModel || !row.isSecondModelOnly) &&
      (!row.platform || row.platform === platform),
  );
  // The first watch model has few rows, so that these two groups share a card.
  const getCardName = ({ group }: DeviceTabRow) =>
    group === 'reminders' && !isSecondModel ? 'general' : group;
  // A set keeps the order in which names are first added, so the cards follow the table. A
  // connected first model gets `general`, `more` and `watch`; a connected second model also gets
  // `reminders` after `general`.
  const cardNames = [...new Set(rows.map(getCardName))];
  // No card is empty, because the names come from the selected rows themselves. In a shared card,
  // the reminders come after the general rows, as they do in the table.
  return cardNames.map((cardName) => rows.filter((row) => getCardName(row) === cardName));
}
