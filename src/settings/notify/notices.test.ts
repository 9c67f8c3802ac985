import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { onToast } from '../../app/widgets/testing';
import { WatchAppearanceType } from '../../device/enumerations';
import { defaultMsgToggle, loadMsgToggle, type MsgToggle } from '../../device/msgToggle';
import { pressControl, WATCH } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { MSGTOGGLE } from '../../platform/storageKeys';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import { forward } from './forwardedApps';
import { itemsIn, switchText } from './iosNotifyItems';
import { MoreNotifyMessageScreen } from './MoreNotifyMessageScreen';
import { NotifyMessageScreen } from './NotifyMessageScreen';
import { NotifyMsgScreen } from './NotifyMsgScreen';

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const told: string[] = [];

beforeEach(() => {
  jest.useFakeTimers();
  TouchFilter.timeMap.clear();
  told.length = 0;
  onToast((text) => told.push(text));
  pressControl('Phone settings', 'Notification access', 'on');
});
afterEach(() => {
  jest.restoreAllMocks();
});

const app = (packageName: string) => ({ packageName, appName: packageName, versionName: '1', icon: '' });

async function openNotices(
  stored: Partial<MsgToggle> | undefined,
  apps: InstalledAppInfo[] | Error | 'never',
  { mac, pid } = WATCH,
) {
  const storage = StorageUtils.getInstance();
  if (stored) void storage._sava3(MSGTOGGLE, stored, null);
  else storage._remove(MSGTOGGLE);
  const installed = jest.spyOn(systemServices, 'installedApps');
  if (apps === 'never') installed.mockReturnValue(new Promise(() => {}));
  else if (apps instanceof Error) installed.mockRejectedValue(apps);
  else installed.mockResolvedValue(apps);
  jest.spyOn(Iot.appManager, 'isSystemHasApp').mockResolvedValue(false);
  const params = { mac, pid, userId: '7' };
  const navigation = createTestNavigation(params);
  const screen = new NotifyMsgScreen(navigation as never);
  screen.onMount();
  navigation.emit('didFocus');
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
      { ...defaultMsgToggle },
      [app('com.skype.raider')],
      secondModel,
    );
    const before = on();
    navigation.emit('didFocus');
    await wait(10);
    expect(on()).toEqual(before);
    expect(before).not.toContain('x');
  });

  it.each([
    ['does not name its apps', new Error('no')],
    ['names none, as one without a module for it', []],
    ['never answers', 'never' as const],
  ])('shows the choice also when the phone %s', async (_, apps) => {
    const { screen, on } = await openNotices(defaultMsgToggle, apps);
    await wait(15_000);
    expect([screen.state.loading, told]).toEqual([false, ['Other errors']]);
    expect(on()).toHaveLength(18);
  });

  it('replaces no choice that the phone could not read, and takes a later one back that it can not keep', async () => {
    jest.spyOn(console, 'warn').mockImplementation();
    const store = StorageUtils.getInstance()._getStorage();
    const read = jest.spyOn(store, 'load').mockRejectedValue(new Error('busy'));
    const { screen, on } = await openNotices({ ...defaultMsgToggle, packageName: ['sms'] }, [
      app('com.whatsapp'),
    ]);
    screen._onSwitchValue('totalToggle', true);
    await wait(10);
    expect([screen.state.totalToggle, on(), told]).toEqual([false, [], ['Other errors', 'Other errors']]);
    read.mockRestore();
    expect(await loadMsgToggle()).toMatchObject({ packageName: ['sms'] });

    screen._onSwitchValue('totalToggle', true);
    await wait(10);
    expect(on()).toEqual(['sms']);
    jest.spyOn(store, 'save').mockRejectedValue(new Error('full'));
    screen._onChangeNoticeSwitchValue('whatsapp', true);
    expect(on()).toEqual(['sms', 'whatsapp']);
    await wait(10);
    expect([on(), told.at(-1)]).toEqual([['sms'], 'Setting failed']);
  });

  it('shares the choice with the page of the other apps', async () => {
    const { screen, navigation } = await openNotices({ ...defaultMsgToggle, packageName: ['sms'] }, [
      app('com.whatsapp'),
      app('com.example.Trains'),
    ]);
    screen.openMoreApps();
    const more = new MoreNotifyMessageScreen(
      createTestNavigation(navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>) as never,
    );
    more.onMount();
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
    pressControl('Phone settings', 'Notification access', 'off');
    pressControl('Phone settings', 'Grants what the app asks', isWilling);
    const { navigation } = await openNotices(defaultMsgToggle, [app('com.whatsapp')]);
    expect(navigation.pop).not.toHaveBeenCalled();
    await wait(5000);
    pressControl('Phone settings', 'Grants what the app asks', 'on');
    expect(navigation.pop).toHaveBeenCalledTimes(closed);
    expect(told).toHaveLength(closed);
  });
});

describe('iOS', () => {
  const table = (...on: number[]) => Array.from({ length: 256 }, (_, index) => (on.includes(index) ? 1 : 0));

  it.each([
    ['sms', [0]],
    ['google_mail', [27]],
    // Bit 254 stays off, and so do the 19 others that have a row.
    ['other', [255, ...Array.from({ length: 254 }, (_, index) => 253 - index)]],
  ])('writes "%s" where the watch looks for it', (source, bits) => {
    const items = itemsIn([]).map((item) => ({ ...item, switchValue: item.source === source }));
    const text = switchText(items);
    const on = [...text].flatMap((bit, place) => (bit === '1' ? [255 - place] : []));
    const named = items.map(({ index }) => index);
    expect(on).toEqual(bits.filter((bit) => source !== 'other' || bit === 255 || !named.includes(bit)));
    expect(text).toHaveLength(256);
  });

  const WHATSAPP = 8;
  const SNAPCHAT = 9;

  /** A watch with that table, which answers as long as it does. */
  async function openSwitches(single: number[], pairInfo = { isPaired: true, ancsState: true }) {
    const watch = { main: pairInfo.ancsState ? 1 : 2, single };
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    jest.spyOn(Iot.devicesManager, 'isNotificationOpenning').mockImplementation(async () => watch);
    jest.spyOn(Iot.devicesManager, 'getDevicePairedState').mockImplementation(async () => pairInfo);
    const sent = jest.spyOn(Iot.devicesManager, 'setMsgSwitch').mockImplementation(async (_, bits, on) => {
      if (bits) watch.single = [...bits].reverse().map(Number);
      else if (on) watch.single = table(0);
      return null;
    });
    const screen = new NotifyMessageScreen(createTestNavigation({ mac: WATCH.mac, pairInfo }) as never);
    const on = () => screen.state.listData?.flatMap(({ source, switchValue }) => (switchValue ? source : []));
    return { screen, sent, watch, on };
  }

  it('shows and sends nothing but what the watch has told', async () => {
    const { screen, sent, watch, on } = await openSwitches(table(WHATSAPP));
    const read = jest
      .spyOn(Iot.devicesManager, 'isNotificationOpenning')
      .mockRejectedValueOnce(new Error('no'));
    screen.onMount();
    await wait(10);
    expect([screen.state.toggle, on(), told]).toEqual([true, undefined, ['Other errors']]);
    screen._onChangeNotificationValue(false);
    await wait(10);
    expect([on(), read.mock.calls.length]).toEqual([['whatsapp'], 2]);

    void screen._onChangeNotificationItemValue(true, 3);
    void screen._onChangeNotificationItemValue(true, 4);
    await wait(10);
    expect([on(), watch.single]).toEqual([['whatsapp', 'snapchat'], table(WHATSAPP, SNAPCHAT)]);
    expect([sent.mock.calls.length, told.at(-1)]).toEqual([1, 'Tapping too fast']);
  });

  it('takes a switch back that the watch refuses', async () => {
    const { screen, sent, on } = await openSwitches(table());
    screen.onMount();
    await wait(10);
    sent.mockRejectedValue(new Error('no'));
    void screen._onChangeNotificationItemValue(true, 2);
    expect(on()).toEqual(['whatsapp']);
    await wait(500);
    expect([on(), told]).toEqual([[], ['Other errors']]);
  });

  it.each([
    ['sends the usual ones after the first pairing', false, [], ['sms']],
    ['keeps those that were chosen before', false, [WHATSAPP], ['whatsapp']],
    ['sends none when only the access is missing', true, [], []],
  ])('%s', async (_, wasPaired, chosen, expected) => {
    const pairInfo = { isPaired: wasPaired, ancsState: false };
    const { screen, watch, on } = await openSwitches(table(...chosen), pairInfo);
    jest
      .spyOn(Iot.devicesManager, 'getDevicePairedState')
      .mockResolvedValue({ isPaired: true, ancsState: !wasPaired });
    screen.onMount();
    await wait(10);
    expect([on(), watch.single]).toEqual([expected, table(...(expected.includes('sms') ? [0] : chosen))]);
  });
  it.each([
    ['sends the usual ones', [], ['sms']],
    ['keeps those that were chosen before', [WHATSAPP], ['whatsapp']],
  ])('%s when the user pairs after the call for it has returned', async (_, chosen, expected) => {
    const pairInfo = { isPaired: false, ancsState: false };
    const { screen, watch, on } = await openSwitches(table(...chosen), pairInfo);
    screen.onMount();
    await wait(1000);
    watch.main = 1;
    const allowAccess = async () => {
      const event = { category: 'bleSynchronizeNotify', pairInfo: { isPaired: true, ancsState: true } };
      appEvents.emit('DeviceBaseEvent', event as never);
      await wait(10);
    };
    await allowAccess();
    expect([screen.state.toggle, on()]).toEqual([true, expected]);

    // He has switched all off, and allows the access anew.
    void screen._onChangeNotificationItemValue(false, expected.includes('sms') ? 1 : 2);
    await wait(10);
    await allowAccess();
    expect(on()).toEqual([]);
  });

  it.each([
    ['sends the usual ones', false, table(0)],
    ['keeps what the user has chosen meanwhile', true, table()],
  ])('%s where the first answer after the pairing fails', async (_, hasChosen, expected) => {
    const { screen, watch } = await openSwitches(table(), { isPaired: false, ancsState: false });
    screen.onMount();
    await wait(10);
    jest.spyOn(Iot.devicesManager, 'isNotificationOpenning').mockRejectedValueOnce(new Error('no'));
    const pairInfo = { isPaired: true, ancsState: true };
    appEvents.emit('DeviceBaseEvent', { category: 'bleSynchronizeNotify', pairInfo } as never);
    await wait(10);
    for (const isOn of hasChosen ? [true, false] : []) {
      void screen._onChangeNotificationItemValue(isOn, 2);
      await wait(1000);
    }
    screen.onUnmount();
    await wait(10);
    expect(watch.single).toEqual(expected);
  });

  it('sends the usual ones also where the page is left before the first answer has failed', async () => {
    const { screen, watch } = await openSwitches(table(), { isPaired: false, ancsState: false });
    screen.onMount();
    await wait(10);
    jest.spyOn(Iot.devicesManager, 'isNotificationOpenning').mockReturnValueOnce(new Promise(() => {}));
    const pairInfo = { isPaired: true, ancsState: true };
    appEvents.emit('DeviceBaseEvent', { category: 'bleSynchronizeNotify', pairInfo } as never);
    await wait(10);
    screen.onUnmount();
    await wait(15_000);
    expect(watch.single).toEqual(table(0));
  });

  it('sends the usual ones also to a watch that is paired after its page was left', async () => {
    const { screen, watch } = await openSwitches(table(), { isPaired: false, ancsState: false });
    screen.onMount();
    await wait(10);
    expect(watch.single).toEqual(table());
    screen.onUnmount();
    await wait(10);
    expect(watch.single).toEqual(table(0));
  });
});
