import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { onToast } from '../../app/widgets/testing';
import { WatchAppearanceType } from '../../device/enumerations';
import {
  defaultMsgToggle,
  loadNotificationSettings,
  type NotificationSettings,
} from '../../device/notificationSettings';
import { pressControl, WATCH } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { MSGTOGGLE } from '../../platform/storageKeys';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import { setForwardingEnabled } from './forwardedApps';
import { encodeSwitchTable, parseSwitchTable } from './iosNotifyItems';
import { MoreNotifyMessageScreen } from './MoreNotifyMessageScreen';
import { NotifyMessageScreen } from './NotifyMessageScreen';
import { NotifyMsgScreen } from './NotifyMsgScreen';

const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const toasts: string[] = [];

beforeEach(() => {
  jest.useFakeTimers();
  TouchFilter.timeMap.clear();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
  pressControl('Phone settings', 'Notification access', 'on');
});
afterEach(() => {
  jest.restoreAllMocks();
});

const createApp = (packageName: string) => ({
  packageName,
  appName: packageName,
  versionName: '1',
  icon: '',
});

async function openNotificationSettings(
  storedSettings: Partial<NotificationSettings> | undefined,
  apps: InstalledAppInfo[] | Error | 'never',
  { mac, pid } = WATCH,
  isPreinstalled = async (_packageName: string) => false,
) {
  const storage = StorageUtils.getInstance();
  if (storedSettings) void storage._sava3(MSGTOGGLE, storedSettings, null);
  else storage._remove(MSGTOGGLE);
  const installedAppsSpy = jest.spyOn(systemServices, 'getInstalledApps');
  if (apps === 'never') installedAppsSpy.mockReturnValue(new Promise(() => {}));
  else if (apps instanceof Error) installedAppsSpy.mockRejectedValue(apps);
  else installedAppsSpy.mockResolvedValue(apps);
  jest.spyOn(Iot.appManager, 'isSystemHasApp').mockImplementation(isPreinstalled);
  const params = { mac, pid, userId: '7' };
  const navigation = createTestNavigation(params);
  const screen = new NotifyMsgScreen(navigation as never);
  screen.onMount();
  navigation.emit('didFocus');
  await advanceTime(10);
  const getEnabledSources = () =>
    screen.state.renderMsgList.filter(({ switchValue }) => switchValue).map(({ source }) => source);
  return { screen, navigation, getEnabledSources };
}

describe('Android', () => {
  it.each<[string, string[], boolean, string[]]>([
    ['adds an app once', ['sms', 'com.whatsapp'], true, ['sms', 'com.whatsapp']],
    ['adds an app at the end', ['sms'], true, ['sms', 'com.whatsapp']],
    ['removes all copies of an app', ['com.whatsapp', 'sms', 'com.WhatsApp'], false, ['sms']],
  ])('%s', (_, packageName, isOn, expected) => {
    const settings = { totalToggle: true, screenOnOff: false, packageName };
    setForwardingEnabled(settings, 'com.WhatsApp', isOn);
    expect(settings.packageName).toEqual(expected);
  });

  it('selects the installed apps by default', async () => {
    const { screen, getEnabledSources } = await openNotificationSettings(undefined, [
      createApp('com.WhatsApp'),
    ]);
    expect(getEnabledSources()).toEqual(['watchmanager', 'sms', 'whatsapp']);
    expect(await loadNotificationSettings()).toBeUndefined();

    screen._onChangeNoticeSwitchValue('sms', false);
    expect(await loadNotificationSettings()).toEqual({
      totalToggle: true,
      screenOnOff: false,
      packageName: ['com.velmor.qiv.watch', 'com.whatsapp'],
    });
  });

  it('shows preinstalled apps as on, even if the phone does not respond for another one', async () => {
    const { getEnabledSources } = await openNotificationSettings(
      defaultMsgToggle,
      [createApp('com.whatsapp')],
      WATCH,
      (packageName) =>
        packageName === 'com.instagram.android'
          ? new Promise(() => {})
          : Promise.resolve(['com.facebook.katana', 'com.google.android.gm'].includes(packageName)),
    );
    await advanceTime(15_000);
    expect(getEnabledSources()).toEqual(['watchmanager', 'sms', 'whatsapp', 'google_mail', 'facebook']);
  });

  it('never switches on apps that are not installed', async () => {
    const secondModel = { ...WATCH, pid: WatchAppearanceType.square2 };
    const { navigation, getEnabledSources } = await openNotificationSettings(
      { ...defaultMsgToggle },
      [createApp('com.skype.raider')],
      secondModel,
    );
    const initialSources = getEnabledSources();
    navigation.emit('didFocus');
    await advanceTime(10);
    expect(getEnabledSources()).toEqual(initialSources);
    expect(initialSources).not.toContain('x');
  });

  it.each([
    ['fails to list its apps', new Error('no')],
    ['lists no apps', []],
    ['never responds', 'never' as const],
  ])('shows the settings even if the phone %s', async (_, apps) => {
    const { screen, getEnabledSources } = await openNotificationSettings(defaultMsgToggle, apps);
    await advanceTime(15_000);
    expect([screen.state.loading, toasts]).toEqual([false, ['Other errors']]);
    expect(getEnabledSources()).toHaveLength(18);
  });

  it('keeps the stored settings if they cannot be read or saved', async () => {
    jest.spyOn(console, 'warn').mockImplementation();
    const store = StorageUtils.getInstance()._getStorage();
    const loadSpy = jest.spyOn(store, 'load').mockRejectedValue(new Error('busy'));
    const { screen, getEnabledSources } = await openNotificationSettings(
      { ...defaultMsgToggle, packageName: ['sms'] },
      [createApp('com.whatsapp')],
    );
    screen._onSwitchValue('totalToggle', true);
    await advanceTime(10);
    expect([screen.state.totalToggle, getEnabledSources(), toasts]).toEqual([
      false,
      [],
      ['Other errors', 'Other errors'],
    ]);
    loadSpy.mockRestore();
    expect(await loadNotificationSettings()).toMatchObject({ packageName: ['sms'] });

    screen._onSwitchValue('totalToggle', true);
    await advanceTime(10);
    expect(getEnabledSources()).toEqual(['sms']);
    jest.spyOn(store, 'save').mockRejectedValue(new Error('full'));
    screen._onChangeNoticeSwitchValue('whatsapp', true);
    expect(getEnabledSources()).toEqual(['sms', 'whatsapp']);
    await advanceTime(10);
    expect([getEnabledSources(), toasts.at(-1)]).toEqual([['sms'], 'Setting failed']);
  });

  it('shares the settings with the screen for other apps', async () => {
    const { screen, navigation } = await openNotificationSettings(
      { ...defaultMsgToggle, packageName: ['sms'] },
      ['com.whatsapp', 'com.example.Trains', 'Über', 'com.example.cards', 'Zoo'].map(createApp),
    );
    screen.openMoreApps();
    const moreAppsScreen = new MoreNotifyMessageScreen(
      createTestNavigation(navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>) as never,
    );
    moreAppsScreen.onMount();
    expect(moreAppsScreen.state.msgRenderConfigs.map(({ titleName }) => titleName)).toEqual([
      'com.example.cards',
      'com.example.Trains',
      'Über',
      'Zoo',
    ]);
    moreAppsScreen._onChangeNotificationItemValue('com.example.trains', true);
    screen._onSwitchValue('screenOnOff', true);
    expect(await loadNotificationSettings()).toMatchObject({
      screenOnOff: true,
      packageName: ['sms', 'com.example.trains'],
    });
  });

  it.each([
    ['stays open', 'on', 0],
    ['closes', 'off', 1],
  ] as const)(
    '%s when the user returns from the system settings (access: %s)',
    async (_, grantsAccess, expectedCloses) => {
      pressControl('Phone settings', 'Notification access', 'off');
      pressControl('Phone settings', 'Grants permissions', grantsAccess);
      const { screen, navigation } = await openNotificationSettings(defaultMsgToggle, [
        createApp('com.whatsapp'),
      ]);
      expect(navigation.pop).not.toHaveBeenCalled();
      await advanceTime(5000);
      pressControl('Phone settings', 'Grants permissions', 'on');
      expect(navigation.pop).toHaveBeenCalledTimes(expectedCloses);
      expect(toasts).toHaveLength(expectedCloses);
      screen.onUnmount();
    },
  );
});

describe('iOS', () => {
  const createTable = (...enabledIndexes: number[]) =>
    Array.from({ length: 256 }, (_, index) => (enabledIndexes.includes(index) ? 1 : 0));

  it.each([
    ['sms', [0]],
    ['google_mail', [27]],
    // Bit 254 stays off, as do the 19 others that have a row.
    ['other', [255, ...Array.from({ length: 254 }, (_, index) => 253 - index)]],
  ])('writes the switch for "%s" at its position in the table', (source, bits) => {
    const items = parseSwitchTable([]).map((item) => ({ ...item, switchValue: item.source === source }));
    const encodedTable = encodeSwitchTable(items);
    const enabledBits = [...encodedTable].flatMap((bit, position) => (bit === '1' ? [255 - position] : []));
    const listedIndexes = items.map(({ index }) => index);
    expect(enabledBits).toEqual(
      bits.filter((bit) => source !== 'other' || bit === 255 || !listedIndexes.includes(bit)),
    );
    expect(encodedTable).toHaveLength(256);
  });

  const WHATSAPP = 8;
  const SNAPCHAT = 9;

  /** Opens the screen for a simulated watch with this table. */
  async function openIosSettings(single: number[], pairInfo = { isPaired: true, ancsState: true }) {
    const watch = { main: pairInfo.ancsState ? 1 : 2, single };
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    jest.spyOn(Iot.devicesManager, 'isNotificationOpenning').mockImplementation(async () => watch);
    jest.spyOn(Iot.devicesManager, 'getDevicePairedState').mockImplementation(async () => pairInfo);
    const sendSpy = jest
      .spyOn(Iot.devicesManager, 'setMsgSwitch')
      .mockImplementation(async (_, bits, isOn) => {
        if (bits) watch.single = [...bits].reverse().map(Number);
        else if (isOn) watch.single = createTable(0);
        return null;
      });
    const screen = new NotifyMessageScreen(createTestNavigation({ mac: WATCH.mac, pairInfo }) as never);
    const getEnabledSources = () =>
      screen.state.listData?.flatMap(({ source, switchValue }) => (switchValue ? source : []));
    return { screen, sendSpy, watch, getEnabledSources };
  }

  it('shows and sends only switches that the watch has reported', async () => {
    const { screen, sendSpy, watch, getEnabledSources } = await openIosSettings(createTable(WHATSAPP));
    const readSpy = jest
      .spyOn(Iot.devicesManager, 'isNotificationOpenning')
      .mockRejectedValueOnce(new Error('no'));
    screen.onMount();
    await advanceTime(10);
    expect([screen.state.toggle, getEnabledSources(), toasts]).toEqual([true, undefined, ['Other errors']]);
    screen._onChangeNotificationValue(false);
    await advanceTime(10);
    expect([getEnabledSources(), readSpy.mock.calls.length]).toEqual([['whatsapp'], 2]);

    void screen._onChangeNotificationItemValue(true, 3);
    void screen._onChangeNotificationItemValue(true, 4);
    await advanceTime(10);
    expect([getEnabledSources(), watch.single]).toEqual([
      ['whatsapp', 'snapchat'],
      createTable(WHATSAPP, SNAPCHAT),
    ]);
    expect([sendSpy.mock.calls.length, toasts.at(-1)]).toEqual([1, 'Tapping too fast']);
  });

  it('switches back if the watch rejects a change', async () => {
    const { screen, sendSpy, getEnabledSources } = await openIosSettings(createTable());
    screen.onMount();
    await advanceTime(10);
    sendSpy.mockRejectedValue(new Error('no'));
    void screen._onChangeNotificationItemValue(true, 2);
    expect(getEnabledSources()).toEqual(['whatsapp']);
    await advanceTime(500);
    expect([getEnabledSources(), toasts]).toEqual([[], ['Other errors']]);
  });

  it.each([
    ['sends the default switches after the first pairing', false, [], ['sms']],
    ['keeps the previous switches', false, [WHATSAPP], ['whatsapp']],
    ['sends no switches if only the access is missing', true, [], []],
  ])('%s', async (_, wasPaired, previousSwitches, expected) => {
    const pairInfo = { isPaired: wasPaired, ancsState: false };
    const { screen, watch, getEnabledSources } = await openIosSettings(
      createTable(...previousSwitches),
      pairInfo,
    );
    jest
      .spyOn(Iot.devicesManager, 'getDevicePairedState')
      .mockResolvedValue({ isPaired: true, ancsState: !wasPaired });
    screen.onMount();
    await advanceTime(10);
    expect([getEnabledSources(), watch.single]).toEqual([
      expected,
      createTable(...(expected.includes('sms') ? [0] : previousSwitches)),
    ]);
  });
  it.each([
    ['sends the default switches', [], ['sms']],
    ['keeps the previous switches', [WHATSAPP], ['whatsapp']],
  ])('%s if the watch is paired after the request has returned', async (_, previousSwitches, expected) => {
    const pairInfo = { isPaired: false, ancsState: false };
    const { screen, watch, getEnabledSources } = await openIosSettings(
      createTable(...previousSwitches),
      pairInfo,
    );
    screen.onMount();
    await advanceTime(1000);
    watch.main = 1;
    const allowAccess = async () => {
      const event = { category: 'bleSynchronizeNotify', pairInfo: { isPaired: true, ancsState: true } };
      appEvents.emit('DeviceBaseEvent', event as never);
      await advanceTime(10);
    };
    await allowAccess();
    expect([screen.state.toggle, getEnabledSources()]).toEqual([true, expected]);

    // The user has switched everything off, and gives access again.
    void screen._onChangeNotificationItemValue(false, expected.includes('sms') ? 1 : 2);
    await advanceTime(10);
    await allowAccess();
    expect(getEnabledSources()).toEqual([]);
  });

  it('sends the default switches even if the watch is paired after the screen was closed', async () => {
    const { screen, watch } = await openIosSettings(createTable(), { isPaired: false, ancsState: false });
    screen.onMount();
    await advanceTime(10);
    expect(watch.single).toEqual(createTable());
    screen.onUnmount();
    await advanceTime(10);
    expect(watch.single).toEqual(createTable(0));
  });
});
