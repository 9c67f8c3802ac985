import { testNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { WatchAppearanceType } from '../../device/enumerations';
import { loadMsgToggle, type MsgToggle, usualMsgToggle } from '../../device/msgToggle';
import { press, WATCH } from '../../device/testing';
import { onAnnouncement } from '../../platform/announce';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { MSGTOGGLE } from '../../platform/storageKeys';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import { forward } from './forwardedApps';
import { _onGetDefaultDataList, switchText } from './iosNotifyItems';
import { MoreNotifyMessageScreen } from './MoreNotifyMessageScreen';
import { NotifyMessageScreen } from './NotifyMessageScreen';
import { NotifyMsgScreen } from './NotifyMsgScreen';

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const told: string[] = [];

beforeEach(() => {
  jest.useFakeTimers();
  TouchFilter.timeMap.clear();
  told.length = 0;
  onAnnouncement((text) => told.push(text));
  press('Phone settings', 'Notification access', 'on');
});
afterEach(() => {
  jest.restoreAllMocks();
});

const app = (packageName: string) => ({ packageName, appName: packageName, versionName: '1', icon: '' });

async function openNotices(
  stored: Partial<MsgToggle> | undefined,
  apps: InstalledAppInfo[] | Error,
  { mac, pid } = WATCH,
) {
  const storage = StorageUtils.getInstance();
  if (stored) void storage._sava3(MSGTOGGLE, stored, null);
  else storage._remove(MSGTOGGLE);
  const installed = jest.spyOn(systemServices, 'installedApps');
  if (apps instanceof Error) installed.mockRejectedValue(apps);
  else installed.mockResolvedValue(apps);
  jest.spyOn(Iot.appManager, 'isSystemHasApp').mockResolvedValue(false);
  const params = { mac, pid, userId: '7', msgToggle: stored ?? {} };
  const navigation = testNavigation(params);
  const screen = new NotifyMsgScreen(navigation as never);
  screen.open();
  navigation.tell('didFocus');
  await wait(10);
  const on = () =>
    screen.state.renderMsgList.filter(({ switchValue }) => switchValue).map(({ source }) => source);
  return { screen, navigation, on };
}

describe('Android', () => {
  it.each<[string, string[], boolean, string[]]>([
    ['adds an app once', ['sms', 'com.whatsapp'], true, ['sms', 'com.whatsapp']],
    ['adds it at the end', ['sms'], true, ['sms', 'com.whatsapp']],
    ['takes every copy away', ['com.whatsapp', 'sms', 'com.WhatsApp'], false, ['sms']],
  ])('%s', (_, packageName, isOn, expected) => {
    const choice = { totalToggle: true, screenOnOff: false, packageName };
    forward(choice, 'com.WhatsApp', isOn);
    expect(choice.packageName).toEqual(expected);
  });

  it('starts with the apps that are there, and keeps that only once the user has changed something', async () => {
    const { screen, on } = await openNotices(undefined, [app('com.WhatsApp')]);
    expect(on()).toEqual(['watchmanager', 'sms', 'whatsapp']);
    expect(await loadMsgToggle()).toBeUndefined();

    screen._onChangeNoticeSwitchValue('sms', false);
    expect(await loadMsgToggle()).toEqual({
      totalToggle: true,
      screenOnOff: false,
      packageName: ['com.velmor.qiv.watch', 'com.whatsapp'],
    });
  });

  it('leaves apps off that are not there, also when the user comes back to the page', async () => {
    const secondModel = { ...WATCH, pid: WatchAppearanceType.square2 };
    const { navigation, on } = await openNotices(
      { ...usualMsgToggle },
      [app('com.skype.raider')],
      secondModel,
    );
    const before = on();
    navigation.tell('didFocus');
    await wait(10);
    expect(on()).toEqual(before);
    expect(before).not.toContain('x');
  });

  it('shows the choice also when the phone does not name its apps', async () => {
    const { screen, on } = await openNotices(usualMsgToggle, new Error('no'));
    expect([screen.state.loading, told]).toEqual([false, ['Other errors']]);
    expect(on()).toHaveLength(18);
  });

  it('shares the choice with the page of the other apps', async () => {
    const { screen, navigation } = await openNotices({ ...usualMsgToggle, packageName: ['sms'] }, [
      app('com.whatsapp'),
      app('com.example.Trains'),
    ]);
    screen.openMoreApps();
    const more = new MoreNotifyMessageScreen(
      testNavigation(navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>) as never,
    );
    more.open();
    expect(more.state.msgRenderConfigs.map(({ titleName }) => titleName)).toEqual(['com.example.Trains']);
    more._onChangeNotificationItemValue('com.example.trains', true);
    screen._onSwitchValue('screenOnOff', true);
    expect(await loadMsgToggle()).toMatchObject({
      screenOnOff: true,
      packageName: ['sms', 'com.example.trains'],
    });
  });

  it.each([
    ['goes on', 'on', 0],
    ['closes', 'off', 1],
  ] as const)('%s when the user comes back from the page for access (%s)', async (_, isWilling, closed) => {
    press('Phone settings', 'Notification access', 'off');
    press('Phone settings', 'Grants what the app asks', isWilling);
    const { navigation } = await openNotices(usualMsgToggle, []);
    expect(navigation.pop).not.toHaveBeenCalled();
    await wait(5000);
    press('Phone settings', 'Grants what the app asks', 'on');
    expect(navigation.pop).toHaveBeenCalledTimes(closed);
    expect(told).toHaveLength(closed);
  });
});

describe('iOS', () => {
  const only = (wanted: string) =>
    _onGetDefaultDataList().map((item) => ({ ...item, switchValue: item.source === wanted }));

  it.each([
    ['sms', [0]],
    ['google_mail', [27]],
    // Bit 254 stays off, and so do the 19 others that have a row.
    ['other', [255, ...Array.from({ length: 254 }, (_, index) => 253 - index)]],
  ])('writes "%s" where the watch looks for it', (source, bits) => {
    const text = switchText(only(source));
    const on = [...text].flatMap((bit, place) => (bit === '1' ? [255 - place] : []));
    const named = _onGetDefaultDataList().map(({ index }) => index);
    expect(on).toEqual(bits.filter((bit) => source !== 'other' || bit === 255 || !named.includes(bit)));
    expect(text).toHaveLength(256);
  });

  const openSwitches = () => {
    const pairInfo = { isPaired: true, ancsState: true };
    return new NotifyMessageScreen(testNavigation({ mac: WATCH.mac, pairInfo }) as never);
  };

  it('takes a switch back that the watch refuses', async () => {
    jest.spyOn(Iot.devicesManager, 'setMsgSwitch').mockRejectedValue(new Error('no'));
    const screen = openSwitches();
    screen._onChangeNotificationItemValue(true, 2);
    expect(screen.state.listData[2]?.switchValue).toBe(true);
    await wait(500);
    expect([screen.state.listData[2]?.switchValue, told]).toEqual([false, ['Other errors']]);
  });

  it('leaves a switch alone when it was tapped too fast', async () => {
    const sent = jest.spyOn(Iot.devicesManager, 'setMsgSwitch').mockResolvedValue(null);
    const screen = openSwitches();
    screen._onChangeNotificationItemValue(true, 2);
    screen._onChangeNotificationItemValue(true, 3);
    expect(screen.state.listData.slice(0, 4).map(({ switchValue }) => switchValue)).toEqual([
      false,
      true,
      true,
      false,
    ]);
    expect([sent.mock.calls.length, told]).toEqual([1, ['Tapping too fast']]);
  });
});
