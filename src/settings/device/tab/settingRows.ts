import { WatchAppearanceType, WatchSettings } from '../../../device/enumerations';
import { askPermission } from '../../../device/permissions/askPermission';
import { Iot } from '../../../platform/native/Iot';
import type { Phone } from '../../../platform/PhoneApi';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { openSwitch } from '../../switches/SwitchScreen';
import { openUpdatePage } from '../firmware/openFirmwareUpdate';
import type { RowTap, SettingRow } from '../settingRow';
import type { BoundWatches } from './BoundWatches';
import type { DeviceCore } from './DeviceCore';

interface TabTap extends RowTap {
  core: DeviceCore;
  watches: BoundWatches;
}

export interface TabRow extends SettingRow<TabTap> {
  /** Rows that follow each other in a block stand in one card. */
  block: 'wearer' | 'day' | 'more' | 'watch';
  /** The first model lacks it. */
  isSecondModelOnly?: true;
  /** The other kind of phone lacks it. */
  phone?: Phone['kind'];
  /** Also there for a watch that is not connected. */
  isAlwaysThere?: true;
}

/** The settings of a watch, in the order of the device tab. */
export const settingRows: readonly TabRow[] = [
  {
    type: WatchSettings.common_sports,
    icon: 'deviceCommonSportsIcon',
    title: 'common_sports_title',
    block: 'wearer',
    needsWatch: true,
    open: ({ navigation, withLogin }) => navigation.navigate('sportsListScreen', withLogin),
  },
  {
    type: WatchSettings.health_monitor,
    icon: 'deviceHealthMonitorIcon',
    title: 'health_monitor',
    block: 'wearer',
    needsWatch: true,
    open: ({ navigation, withLogin }) => navigation.navigate('healthKeepMonitor', withLogin),
  },
  {
    type: WatchSettings.top_contacts,
    icon: 'deviceDeviceContactIcon',
    title: 'topContacts',
    block: 'wearer',
    needsWatch: true,
    open: async ({ navigation, withUser }) => {
      if (await askPermission('contacts')) navigation.navigate('contactsListScreen', withUser);
    },
  },
  {
    type: WatchSettings.quick_card,
    icon: 'deviceSettingQuickCard',
    title: 'widgets',
    block: 'wearer',
    isSecondModelOnly: true,
    open: ({ navigation, withLogin }) => navigation.navigate('quickCardScreen', withLogin),
  },
  {
    type: WatchSettings.notice_remind,
    icon: 'deviceNoticeRemindIcon',
    title: 'notice_remind',
    block: 'day',
    phone: 'android',
    open: async ({ navigation, withUser }) => {
      if (await askPermission('sms')) navigation.navigate('notifyMsgScreen', withUser);
    },
  },
  {
    type: WatchSettings.notice_remind,
    icon: 'deviceNoticeRemindIcon',
    title: 'notice_remind',
    block: 'day',
    phone: 'ios',
    needsWatch: true,
    open: async ({ navigation, withUser }) => {
      const pairInfo = await withTimeout(
        DEFAULT_TIMEOUT_MS,
        Iot.devicesManager.getDevicePairedState(withUser.mac),
      );
      navigation.navigate('notifyMessageScreen', { ...withUser, pairInfo });
    },
  },
  {
    type: WatchSettings.incall_remind,
    icon: 'deviceIncallRemindIcon',
    title: 'incall_remind',
    block: 'day',
    needsWatch: true,
    open: async ({ navigation, withUser }) => {
      if (await askPermission('callLogs'))
        await openSwitch(navigation, WatchSettings.incall_remind, withUser);
    },
  },
  {
    type: WatchSettings.world_clock,
    icon: 'deviceWorldClockIcon',
    title: 'world_clock',
    block: 'day',
    isSecondModelOnly: true,
    needsWatch: true,
    open: ({ navigation, withUser }) => navigation.navigate('worldClockScreen', withUser),
  },
  {
    type: WatchSettings.alarm_clock,
    icon: 'deviceAlarmClockIcon',
    title: 'alarm_clock',
    block: 'day',
    needsWatch: true,
    open: ({ navigation, withUser }) => navigation.navigate('alarmListScreen', withUser),
  },
  {
    type: WatchSettings.quick_reply,
    icon: 'quickReplyIcon',
    title: 'quick_reply',
    block: 'day',
    isSecondModelOnly: true,
    phone: 'android',
    needsWatch: true,
    open: ({ navigation, withUser }) => navigation.navigate('quickReplyScreen', withUser),
  },
  {
    type: WatchSettings.task_reminders,
    icon: 'deviceTaskReminderIcon',
    title: 'task_reminders',
    block: 'day',
    isSecondModelOnly: true,
    needsWatch: true,
    open: ({ navigation, withUser }) => navigation.navigate('taskRemindersScreen', withUser),
  },
  {
    type: WatchSettings.setting_more,
    icon: 'deviceSettingMoreIcon',
    title: 'more',
    block: 'more',
    needsWatch: true,
    open: ({ navigation, withLogin }) => navigation.navigate('moreSettingScreen', withLogin),
  },
  {
    type: WatchSettings.user_guide,
    icon: 'deviceUseGuideIcon',
    title: 'userguide',
    block: 'watch',
    isAlwaysThere: true,
    open: ({ navigation, withLogin: { pid, loginInfo } }) =>
      navigation.navigate('userGuideScreen', { pid, loginInfo }),
  },
  {
    type: WatchSettings.device_update,
    icon: 'deviceDeviceUpdateIcon',
    title: 'device_update',
    block: 'watch',
    needsWatch: true,
    open: ({ navigation, withUser: { mac, pid }, core: { state }, watches }) =>
      openUpdatePage(navigation, {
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
    block: 'watch',
    isAlwaysThere: true,
    open: ({ navigation, withUser: { mac, pid }, core }) =>
      navigation.navigate('aboutDeviceScreen', { mac, pid, version: core.state.firmwareVersion }),
  },
  {
    type: WatchSettings.recover_set,
    icon: 'deviceRecoverSetIcon',
    title: 'recover_set',
    block: 'watch',
    needsWatch: true,
    open: ({ core, withUser: { mac } }) => core.ask('reset', mac),
  },
];

interface RowNeeds {
  pid: string;
  isConnected: boolean;
  phone: Phone['kind'];
}

/** The rows that there are for a watch, card by card. */
export function cardsOfRows({ pid, isConnected, phone }: RowNeeds): TabRow[][] {
  const isSecondModel = pid === WatchAppearanceType.square2;
  const rows = settingRows.filter(
    (row) =>
      (isConnected || row.isAlwaysThere) &&
      (isSecondModel || !row.isSecondModelOnly) &&
      (!row.phone || row.phone === phone),
  );
  // The first model has few enough for one card.
  const cardOf = ({ block }: TabRow) => (block === 'day' && !isSecondModel ? 'wearer' : block);
  const names = [...new Set(rows.map(cardOf))];
  return names.map((name) => rows.filter((row) => cardOf(row) === name));
}
