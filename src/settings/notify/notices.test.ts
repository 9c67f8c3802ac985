/*
 * Tests the notification settings for Android and iOS and the guide that asks for access, mainly
 * by rendering the screens and comparing their text. The phone and the watch are simulated with
 * spies and with controls such as "Grants permissions", which have to be set before the step that
 * depends on them. Timers are fake, so a delayed answer arrives only when a test advances the
 * time. Several tests use this to look at a screen between a tap and its result. What the screens
 * show is then compared with the stored settings, the calls to the watch and the collected toasts.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { NOTICE_SOURCES } from '../../../sim/phone/noticeSources';
import {
  advanceTime,
  findElement,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { onToast } from '../../app/widgets/testing';
import { NoticeNames, WatchAppearanceType } from '../../device/enumerations';
import {
  defaultMsgToggle,
  loadNotificationSettings,
  type NotificationSettings,
} from '../../device/notificationSettings';
import { pressControl, WATCH } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { MSGTOGGLE, NOTICE_GUIDE } from '../../platform/storageKeys';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import { setAppState } from '../../platform/testing';
import { setForwardingEnabled } from './forwardedApps';
import { encodeSwitchTable, parseSwitchTable } from './iosNotifyItems';
import { MoreNotifyMessageScreenView } from './MoreNotifyMessageScreenView';
import { NoticeGuideScreenView } from './NoticeGuideScreenView';
import { NotifyMessageScreenView } from './NotifyMessageScreenView';
import { NotifyMsgScreenView } from './NotifyMsgScreenView';

/**
 * The callback registered before each test adds to this same array, so it is emptied in place and
 * never replaced.
 */
const toasts: string[] = [];

// Each test starts with notification access switched on. Tests that need it to be missing switch
// it off themselves before they render a screen.
beforeEach(() => {
  jest.useFakeTimers();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
  pressControl('Phone settings', 'Notification access', 'on');
});

/**
 * The name equals the package name, so the screen for other apps lists these apps by their IDs.
 */
const createApp = (packageName: string) => ({
  packageName,
  appName: packageName,
  versionName: '1',
  icon: '',
});

/**
 * Prepares the stored settings and the phone's answers, and only then renders the Android screen,
 * because the screen may ask for them as soon as it opens. `apps` is the list of installed apps,
 * an error for a failed request, or "never" for a request without an answer. `isPreinstalled`
 * answers the separate question about apps that the list leaves out, and says no by default.
 */
async function openNotificationSettings(
  storedSettings: Partial<NotificationSettings> | undefined,
  apps: InstalledAppInfo[] | Error | 'never',
  { mac, pid } = WATCH,
  isPreinstalled = async (_packageName: string) => false,
) {
  const storage = StorageUtils.getInstance();
  // Without stored settings, the entry is removed, so that the screen has to choose its defaults.
  if (storedSettings) void storage._sava3(MSGTOGGLE, storedSettings, null);
  else storage._remove(MSGTOGGLE);
  const installedAppsSpy = jest.spyOn(systemServices, 'getInstalledApps');
  // This promise never settles, so only a timeout can end the wait.
  if (apps === 'never') installedAppsSpy.mockReturnValue(new Promise(() => {}));
  else if (apps instanceof Error) installedAppsSpy.mockRejectedValue(apps);
  else installedAppsSpy.mockResolvedValue(apps);
  jest.spyOn(Iot.appManager, 'isSystemHasApp').mockImplementation(isPreinstalled);
  const navigation = renderScreen(NotifyMsgScreenView, { mac, pid, userId: '7' });
  // The test navigation doesn't rely on a real focus change. The event is emitted by hand, and
  // tests emit it again to simulate a return to this screen.
  act(() => navigation.emit('didFocus'));
  await advanceTime(10);
  return navigation;
}

/** Returns the titles of the notification sources that are switched on. */
function getEnabledSources(): string[] {
  // The greedy pattern removes everything up to the last general switch: the one for the locked
  // phone on Android, the main switch on iOS. It needs a row after that switch. If there is none,
  // nothing is split off, `sources` is empty and the result is an empty list.
  const [, sources = ''] = getScreenText().split(/^.* phone(?: is locked|'s settings) \| (?:on|off) \| /);
  // "Sms | on | WhatsApp | off" gives "Sms" only. The titles are trimmed because each one after
  // the first follows a separator and a space.
  return [...sources.matchAll(/([^|]+) \| on/g)].map(([, title = '']) => title.trim());
}

describe('Android', () => {
  // The ID that is switched is "com.WhatsApp" in all cases. New IDs are stored in lower case, but
  // IDs are compared without regard to case, so the first case adds no second copy and the last
  // one removes both spellings.
  it.each<[string, string[], boolean, string[]]>([
    ['adds an app once', ['sms', 'com.whatsapp'], true, ['sms', 'com.whatsapp']],
    ['adds an app at the end', ['sms'], true, ['sms', 'com.whatsapp']],
    ['removes all copies of an app', ['com.whatsapp', 'sms', 'com.WhatsApp'], false, ['sms']],
  ])('%s', (_, packageName, isOn, expected) => {
    const settings = { totalToggle: true, screenOnOff: false, packageName };
    // The function returns nothing. The result has to be read from the same object.
    setForwardingEnabled(settings, 'com.WhatsApp', isOn);
    expect(settings.packageName).toEqual(expected);
  });

  it('selects the installed apps by default, and requests access to text messages if they are on', async () => {
    const requestSpy = jest.spyOn(systemServices, 'requestPermissions');
    // The phone spells the ID with capitals, and the WhatsApp row must still be on. The other rows
    // are off because neither the list nor the question about preinstalled apps reports their
    // apps.
    await openNotificationSettings(undefined, [createApp('com.WhatsApp')]);
    expect(getScreenText()).toBe(
      'NOTIFICATIONS | Notifications | ' +
        'Please allow the "Device & app notifications" permission in your phone\'s settings | on | ' +
        'Show messages only when the phone is locked | off | QIV WATCH | on | Sms | on | WhatsApp | on | ' +
        'Snapchat | off | WhatsApp Business | off | Truecaller | off | Gmail | off | Outlook | off | ' +
        'Telegram | off | Messenger | off | imo | off | Callapp | off | Livetalk | off | Facebook | off | ' +
        'Instagram | off | Line | off | Discord | off | Google Voice | off | More apps',
    );
    // Opening the screen only shows the defaults. They are stored with the first change, which is
    // the next tap.
    expect(await loadNotificationSettings()).toBeUndefined();
    expect(requestSpy.mock.lastCall?.[0]).toContain('READ_SMS');

    await tap('Sms');
    expect(await loadNotificationSettings()).toEqual({
      totalToggle: true,
      screenOnOff: false,
      packageName: ['com.velmor.qiv.watch', 'com.whatsapp'],
    });

    // `lastCall` would still return the request from the opening of the screen, so the calls are
    // cleared before checking that there is no new one.
    requestSpy.mockClear();
    await tap('WhatsApp');
    expect(requestSpy).not.toHaveBeenCalled();
    // Access is requested again in two situations: when "Sms" itself is switched on, and when the
    // main switch is switched on while "Sms" is on.
    await tap('Sms');
    expect(requestSpy.mock.lastCall?.[0]).toContain('READ_SMS');
    await tap('Notifications');
    requestSpy.mockClear();
    await tap('Notifications');
    expect(requestSpy.mock.lastCall?.[0]).toContain('READ_SMS');
  });

  it('shows preinstalled apps as on, even if the phone does not respond for another one', async () => {
    // Only WhatsApp is in the phone's list. Gmail and Facebook are found by the separate question,
    // and the question about Instagram is never answered.
    await openNotificationSettings(defaultMsgToggle, [createApp('com.whatsapp')], WATCH, (packageName) =>
      packageName === 'com.instagram.android'
        ? new Promise(() => {})
        : Promise.resolve(['com.facebook.katana', 'com.google.android.gm'].includes(packageName)),
    );
    // `requestInstalledApps` waits for the answers about all missing sources together. The time
    // has to pass the timeout for Instagram, which then counts as not installed and doesn't hold
    // back the others.
    await advanceTime(15_000);
    expect(getEnabledSources()).toEqual(['QIV WATCH', 'Sms', 'WhatsApp', 'Gmail', 'Facebook']);
  });

  it('never switches on apps that are not installed', async () => {
    // This model also has rows for X and Skype. Skype is installed and X isn't, so the result
    // shows both outcomes for the new apps.
    const secondModel = { ...WATCH, pid: WatchAppearanceType.square2 };
    const { emit } = await openNotificationSettings(
      { ...defaultMsgToggle },
      [createApp('com.skype.raider')],
      secondModel,
    );
    const initialSources = getEnabledSources();
    // Returning to the screen must not bring back sources that were left out when it was first
    // opened.
    act(() => emit('didFocus'));
    await advanceTime(10);
    expect(getEnabledSources()).toEqual(initialSources);
    expect(initialSources).toEqual(['QIV WATCH', 'Sms', 'Skype']);
  });

  // An empty list counts as a failure as well, because `requestInstalledApps` throws an error for
  // it. All three cases therefore end with the same toast.
  it.each([
    ['fails to list its apps', new Error('no')],
    ['lists no apps', []],
    ['never responds', 'never' as const],
  ])('shows the settings even if the phone %s', async (_, apps) => {
    const navigation = await openNotificationSettings(defaultMsgToggle, apps);
    // Only the last case needs this long wait. The other two have already failed by then.
    await advanceTime(15_000);
    expect(toasts).toEqual(['Other errors']);
    // These are the 20 built-in sources without X and Skype, which have no row for this model.
    // With no list of apps to compare, none of the default sources is switched off.
    expect(getEnabledSources()).toHaveLength(18);

    // The screen for other apps requests them again.
    jest.spyOn(systemServices, 'getInstalledApps').mockResolvedValue([createApp('Zoo')]);
    // The second request succeeds, so an earlier failure doesn't keep the other screen empty.
    await tap('More apps');
    await openNextScreen(MoreNotifyMessageScreenView, navigation);
    expect(getScreenText()).toBe('NOTIFICATIONS | Zoo | off');
  });

  it('keeps the stored settings if they cannot be read or saved', async () => {
    jest.spyOn(console, 'warn').mockImplementation();
    const store = StorageUtils.getInstance()._getStorage();
    // Reading fails from here until the spy is restored. The settings are still in the storage,
    // which is what the later checks depend on.
    const loadSpy = jest.spyOn(store, 'load').mockRejectedValue(new Error('busy'));
    const storedSettings = { ...defaultMsgToggle, screenOnOff: true, packageName: ['sms'] };
    await openNotificationSettings(storedSettings, [createApp('com.whatsapp')]);
    // Tapping the main switch tries to read the settings again. This fails too, hence two toasts,
    // and the switch stays off with no rows below it.
    await tap('Notifications');
    expect(getScreenText()).toMatch(/settings \| off$/);
    expect(toasts).toEqual(['Other errors', 'Other errors']);
    loadSpy.mockRestore();
    // Neither failed attempt may overwrite the stored settings with defaults.
    expect(await loadNotificationSettings()).toMatchObject({ packageName: ['sms'] });

    await tap('Notifications');
    expect(getScreenText()).toContain('| Show messages only when the phone is locked | on |');
    // WhatsApp is installed but stays off, because the stored selection is used and not the
    // default one.
    expect(getEnabledSources()).toEqual(['Sms']);
    jest.spyOn(store, 'save').mockRejectedValue(new Error('full'));
    const sendSettings = jest.spyOn(Iot.devicesManager, 'setMessageSwitch');
    // A plain click lets the test see the row before the failed save is handled. The row is
    // switched on at once, and `changeAndSaveSettings` switches it back off.
    fireEvent.click(findElement('WhatsApp'));
    expect(getEnabledSources()).toEqual(['Sms', 'WhatsApp']);
    await advanceTime(10);
    expect([getEnabledSources(), toasts.at(-1)]).toEqual([['Sms'], 'Setting failed']);
    // The watch must not receive settings that the phone couldn't store.
    expect(sendSettings).not.toHaveBeenCalled();
  });

  it('shares the settings with the screen for other apps', async () => {
    // One app outside the built-in sources is already on. Skype is missing from the list but
    // reported as preinstalled, so it has to be added to the other screen.
    const navigation = await openNotificationSettings(
      { ...defaultMsgToggle, packageName: ['sms', 'com.example.cards'] },
      [
        ...['com.whatsapp', 'com.example.Trains', 'Über', 'com.example.cards'].map(createApp),
        { ...createApp('Zoo'), icon: 'Wm9v' },
      ],
      { ...WATCH, pid: WatchAppearanceType.square2 },
      async (packageName) => packageName === 'com.skype.raider',
    );
    await tap('More apps');
    const { pop } = await openNextScreen(MoreNotifyMessageScreenView, navigation);
    await tap('com.example.Trains', 'Skype');
    // WhatsApp is missing here because it has its own row on the first screen. The order follows
    // the alphabet as people read it: comparing character codes would put "Trains" before "cards"
    // and "Über" after "Zoo".
    expect(getScreenText()).toBe(
      'NOTIFICATIONS | com.example.cards | on | com.example.Trains | on | Skype | on | Über | off | Zoo | off',
    );
    expect(document.body.innerHTML).toContain('data:image/png;base64,Wm9v');
    await tap('BACK');
    expect(pop).toHaveBeenCalledTimes(1);
    // No time is advanced after this event. The first screen can show Skype at once because both
    // screens use the same settings object.
    act(() => navigation.emit('didFocus'));
    expect(getEnabledSources()).toEqual(['Sms', 'Skype']);
    // This change is made on the first screen but saves the whole object. The apps selected on the
    // other screen must be part of it, in the order of the taps and in lower case.
    await tap('Show messages only when the phone is locked');
    expect(await loadNotificationSettings()).toMatchObject({
      screenOnOff: true,
      packageName: ['sms', 'com.example.cards', 'com.example.trains', 'com.skype.raider'],
    });
  });

  it.each([
    ['stays open', 'on', 0],
    ['closes', 'off', 1],
  ] as const)(
    '%s when the user returns from the system settings (access: %s)',
    async (_, grantsAccess, expectedCloses) => {
      // Access is missing at first, and the second control decides whether the simulated user
      // grants it in the system settings.
      pressControl('Phone settings', 'Notification access', 'off');
      pressControl('Phone settings', 'Grants permissions', grantsAccess);
      const startMusicSpy = jest.spyOn(Iot.appManager, 'startGetMusic');
      const navigation = await openNotificationSettings(defaultMsgToggle, [createApp('com.whatsapp')]);
      // The screen may not close yet, because the user is still in the system settings. They
      // return while the five seconds pass.
      expect(navigation.pop).not.toHaveBeenCalled();
      await advanceTime(5000);
      // Resets the control before the checks, so that a failed check doesn't change the conditions
      // for later tests.
      pressControl('Phone settings', 'Grants permissions', 'on');
      expect(navigation.pop).toHaveBeenCalledTimes(expectedCloses);
      expect(toasts).toHaveLength(expectedCloses);
      // The music service starts only if access was granted, so exactly one of the two happens:
      // closing or starting it.
      expect(startMusicSpy).toHaveBeenCalledTimes(1 - expectedCloses);
    },
  );
});

describe('iOS', () => {
  // Creates a table as the watch reports it, with switch 0 first. The string from
  // `encodeSwitchTable` has the opposite order.
  const createTable = (...enabledIndexes: number[]) =>
    Array.from({ length: 256 }, (_, index) => (enabledIndexes.includes(index) ? 1 : 0));

  it.each([
    ['sms', [0]],
    ['google_mail', [27]],
    // Bit 254 stays off, as do the 19 others that have a row.
    ['other', [255, ...Array.from({ length: 254 }, (_, index) => 253 - index)]],
  ])('writes the switch for "%s" at its position in the table', (source, bits) => {
    // An empty table has no value at any index, so every row starts as off. Then only the tested
    // one is switched on.
    const items = parseSwitchTable([]).map((item) => ({ ...item, switchValue: item.source === source }));
    const encodedTable = encodeSwitchTable(items);
    // The string starts with switch 255, so a position is converted with 255 - position. Switch 27
    // for Gmail is at position 228.
    const enabledBits = [...encodedTable].flatMap((bit, position) => (bit === '1' ? [255 - position] : []));
    const listedIndexes = items.map(({ index }) => index);
    // The filter only affects "other". That row sets the switches without a row of their own, so
    // the 19 other listed indexes are removed from the expected ones. Of 256 switches, 236 remain:
    // all but those 19 and number 254.
    expect(enabledBits).toEqual(
      bits.filter((bit) => source !== 'other' || bit === 255 || !listedIndexes.includes(bit)),
    );
    expect(encodedTable).toHaveLength(256);
  });

  it('has the switch of each app at the position where the watch expects it', () => {
    const packageNames: Partial<Record<string, string>> = NoticeNames;
    // The simulated phone has its own list of indexes. Comparing by package name reveals an index
    // that was changed in only one of the two places.
    const getWatchIndex = (source: string) =>
      NOTICE_SOURCES.find(({ packageName }) => packageName === packageNames[source])?.index;
    const appItems = parseSwitchTable([]).filter(({ source }) => packageNames[source]);
    // Of the 20 rows, "apple_health" and "other" have no package name. The fixed number also
    // prevents the next check from passing with an empty list.
    expect(appItems).toHaveLength(18);
    expect(appItems).toEqual(appItems.map((item) => ({ ...item, index: getWatchIndex(item.source) })));
  });

  const WHATSAPP = 8;
  const SNAPCHAT = 9;

  /** Simulates a watch with this table. */
  function simulateWatch(single: number[], pairInfo = { isPaired: true, ancsState: true }) {
    // The reading spy returns this same object each time, so tests can change `main` or `single`
    // later and the next read sees it.
    const watch = { main: pairInfo.ancsState ? 1 : 2, single };
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    jest.spyOn(Iot.devicesManager, 'isNotificationOpenning').mockImplementation(async () => watch);
    jest.spyOn(Iot.devicesManager, 'getDevicePairedState').mockImplementation(async () => pairInfo);
    const sendSpy = jest
      .spyOn(Iot.devicesManager, 'setMsgSwitch')
      .mockImplementation(async (_, bits, isOn) => {
        // The watch doesn't respond at once.
        await new Promise((resolve) => setTimeout(resolve, 1));
        // The string has switch 255 first, so it is reversed to make each position match its index
        // again.
        if (bits) watch.single = [...bits].reverse().map(Number);
        else if (isOn) watch.single = createTable(0);
        // A call that switches on without sending a table stands for the defaults, which are only
        // "Sms" here. A call that does neither leaves the table as it is.
        return null;
      });
    const openScreen = () => {
      renderScreen(NotifyMessageScreenView, { mac: WATCH.mac, pairInfo });
      return advanceTime(10);
    };
    return { openScreen, sendSpy, watch };
  }

  it('shows and sends only switches that the watch has reported', async () => {
    const { openScreen, sendSpy, watch } = simulateWatch(createTable(WHATSAPP));
    // Only the first read fails. Spying on the same method again keeps the implementation from
    // `simulateWatch`, which answers the following reads.
    const readSpy = jest
      .spyOn(Iot.devicesManager, 'isNotificationOpenning')
      .mockRejectedValueOnce(new Error('no'));
    await openScreen();
    expect(getScreenText()).toMatch(/settings \| on$/);
    expect(toasts).toEqual(['Other errors']);
    // With no known switches, tapping the main switch reads them again. It does not send anything.
    await tap('Notifications');
    expect([getEnabledSources(), readSpy.mock.calls.length]).toEqual([['WhatsApp'], 2]);

    // Both clicks happen before the watch has answered the first one. The second is refused with a
    // toast, so only Snapchat changes and only one table is sent.
    for (const title of ['Snapchat', 'WhatsApp Business']) fireEvent.click(findElement(title));
    await advanceTime(10);
    expect([getEnabledSources(), watch.single]).toEqual([
      ['WhatsApp', 'Snapchat'],
      createTable(WHATSAPP, SNAPCHAT),
    ]);
    expect([sendSpy.mock.calls.length, toasts.at(-1)]).toEqual([1, 'Tapping too fast']);
    const listText = getScreenText();
    expect(listText).toBe(
      'NOTIFICATIONS | Notifications | ' +
        'Please allow the "Device & app notifications" permission in your phone\'s settings | on | ' +
        'QIV WATCH | off | Sms | off | WhatsApp | on | Snapchat | on | WhatsApp Business | off | ' +
        'Truecaller | off | Telegram | off | Messenger | off | imo | off | Callapp | off | Livetalk | off | ' +
        'Facebook | off | Instagram | off | Line | off | Discord | off | Google Voice | off | Gmail | off | ' +
        'Outlook | off | Sync with Apple Health | off | Other | off',
    );

    // Once access is given, this tap shows instructions and doesn't switch anything off. The saved
    // text proves that the list is the same afterwards.
    await tap('Notifications');
    expect(getScreenText()).toBe(
      'Go to the Bluetooth settings to manage the notification permissions of the paired device | GOT IT',
    );
    await tap('GOT IT');
    expect(getScreenText()).toBe(listText);

    // The user changes the switches on the watch.
    const event = { category: 'ConfirmNotifySwitch', main: 1, single: createTable(SNAPCHAT) };
    // The event itself carries the new table, so the rows change without another read or any
    // waiting.
    act(() => appEvents.emit('DeviceBaseEvent', event));
    expect(getEnabledSources()).toEqual(['Snapchat']);
  });

  it('switches back if the watch rejects a change', async () => {
    const { openScreen, sendSpy } = simulateWatch(createTable());
    await openScreen();
    // Set only after the screen has opened, so that just the change by the user fails.
    sendSpy.mockRejectedValue(new Error('no'));
    fireEvent.click(findElement('WhatsApp'));
    expect(getEnabledSources()).toEqual(['WhatsApp']);
    // The row was switched on before the answer. After the rejection it has to match the watch
    // again.
    await advanceTime(500);
    expect([getEnabledSources(), toasts]).toEqual([[], ['Other errors']]);
  });

  it.each([
    ['sends the default switches after the first pairing', false, [], ['Sms']],
    ['keeps the previous switches', false, [WHATSAPP], ['WhatsApp']],
    ['sends no switches if only the access is missing', true, [], []],
  ])('%s', async (_, wasPaired, previousSwitches, expected) => {
    // Access is missing in all cases at first. What differs is whether the watch was already
    // paired and which switches it has.
    const pairInfo = { isPaired: wasPaired, ancsState: false };
    const { openScreen, watch } = simulateWatch(createTable(...previousSwitches), pairInfo);
    // Replaces the answer from `simulateWatch`. A first pairing also gives access, while a watch
    // that was already paired remains without it.
    jest.spyOn(Iot.devicesManager, 'getDevicePairedState').mockImplementation(async () => {
      watch.main = wasPaired ? 2 : 1;
      return { isPaired: true, ancsState: !wasPaired };
    });
    await openScreen();
    // The defaults are sent only if access was just given and all switches are off. A single
    // switch that is already on, such as WhatsApp, is enough to keep the table.
    expect([getEnabledSources(), watch.single]).toEqual([
      expected,
      createTable(...(expected.includes('Sms') ? [0] : previousSwitches)),
    ]);
  });
  it.each([
    ['sends the default switches', [], ['Sms']],
    ['keeps the previous switches', [WHATSAPP], ['WhatsApp']],
  ])('%s if the watch is paired after the request has returned', async (_, previousSwitches, expected) => {
    const pairInfo = { isPaired: false, ancsState: false };
    const { openScreen, watch } = simulateWatch(createTable(...previousSwitches), pairInfo);
    // The request returns while the watch is still unpaired, so nothing is decided yet. The
    // pairing is only reported later, by an event.
    await openScreen();
    await advanceTime();
    // The state of the watch has to change before the event, because a read that follows the event
    // must already find access.
    watch.main = 1;
    const allowAccess = async () => {
      const event = { category: 'bleSynchronizeNotify', pairInfo: { isPaired: true, ancsState: true } };
      act(() => appEvents.emit('DeviceBaseEvent', event as never));
      await advanceTime(10);
    };
    await allowAccess();
    expect(getEnabledSources()).toEqual(expected);

    // The user has switched everything off, and gives access again.
    await tap(...expected);
    // A table with all switches off looks the same as after a first pairing. The second event must
    // not send the defaults again, or it would undo the user's choice.
    await allowAccess();
    expect(getEnabledSources()).toEqual([]);
  });

  it('sends the default switches even if the watch is paired after the screen was closed', async () => {
    const { openScreen, sendSpy, watch } = simulateWatch(createTable(), {
      isPaired: false,
      ancsState: false,
    });
    await openScreen();
    // These are the arguments of the call that asks for pairing. Opening the screen makes it once,
    // and tapping the main switch repeats it, but neither changes the table.
    const pairingRequest = [WATCH.mac, '', false];
    expect(sendSpy.mock.calls).toEqual([pairingRequest]);
    await tap('Notifications');
    expect(sendSpy.mock.calls).toEqual([pairingRequest, pairingRequest]);
    expect(watch.single).toEqual(createTable());
    // Unmounts the screen. No pairing event follows in this test, so closing the screen has to be
    // enough to send the defaults.
    cleanup();
    await advanceTime(10);
    expect(watch.single).toEqual(createTable(0));
  });
});

describe('access guide', () => {
  // Access is switched off before rendering, and the spy counts the visits to the system settings
  // from the start.
  const openGuide = () => {
    const { mac, pid } = WATCH;
    pressControl('Phone settings', 'Notification access', 'off');
    const openSettingsSpy = jest.spyOn(Iot.devicesManager, 'openNotification');
    return { ...renderScreen(NoticeGuideScreenView, { mac, pid, userId: '7' }), openSettingsSpy };
  };
  /** Whether the user has requested access, as the app has stored it. */
  const hasRequestedAccess = () =>
    new Promise((resolve, reject) => StorageUtils.getInstance()._load(NOTICE_GUIDE, resolve, reject));
  // The simulated phone keeps this control between tests, so it is reset even if a test stops
  // halfway.
  afterEach(() => pressControl('Phone settings', 'Grants permissions', 'on'));

  it.each([
    ['closes if the user declines', 'NO', 1, false],
    ['opens the system settings again if the user wants to', 'YES', 2, true],
  ])('%s after returning without access', async (_, answer, expectedVisits, hasAccess) => {
    // The first visit to the system settings ends without access in both cases. The answer to the
    // question that follows decides whether there is a second one.
    const { pop, openSettingsSpy } = openGuide();
    const startMusicSpy = jest.spyOn(Iot.appManager, 'startGetMusic');
    const statuses = {
      READ_CALL_LOG: 'granted',
      READ_CONTACTS: 'granted',
      READ_PHONE_STATE: 'granted',
    } as const;
    // The permissions for calls are already granted, so the service for calls can start no matter
    // how the request for notifications ends.
    jest.spyOn(systemServices, 'checkPermissions').mockResolvedValue(statuses);
    jest.spyOn(systemServices, 'requestPermissions').mockResolvedValue(statuses);
    const startCallServiceSpy = jest.spyOn(Iot.appManager, 'startCallService');
    expect(getScreenText()).toBe(
      'Get access | In order to provide corresponding services, you need to enable the following permissions | ' +
        'Call reminder | Permission to read app notifications, phone calls, contacts, and call records to obtain ' +
        'incoming call information | ' +
        'Notifications | Permission to read app notifications in order to send message notifications | ' +
        'Music control | Permission to read app notifications for music control feature | Get access',
    );
    pressControl('Phone settings', 'Grants permissions', 'off');
    await tap('Get access');
    expect(startCallServiceSpy).toHaveBeenCalledTimes(1);
    // The request is stored before the user returns, and whether or not access is given in the
    // end.
    expect(await hasRequestedAccess()).toBe(true);
    await advanceTime(5000);
    expect(getScreenText()).toMatch(/^If the app notification is not enabled, .* \| NO \| YES$/);
    // From now on a visit would grant access. After "NO" there is no second visit, so access stays
    // off despite this.
    pressControl('Phone settings', 'Grants permissions', 'on');
    await tap(answer);
    await advanceTime(5000);
    expect(openSettingsSpy).toHaveBeenCalledTimes(expectedVisits);
    // The guide closes once in both cases, with or without access.
    expect(pop).toHaveBeenCalledTimes(1);
    expect(await Iot.devicesManager.isNotificationOpenning(WATCH.mac)).toBe(hasAccess);
    expect(startMusicSpy).toHaveBeenCalledTimes(hasAccess ? 1 : 0);
  });

  it('closes at once if the user has selected nothing', async () => {
    const { pop, openSettingsSpy } = openGuide();
    // The user opens another app for a moment. They haven't been asked for access yet.
    for (const state of ['background', 'active'] as const) act(() => setAppState(state));
    await advanceTime();
    // All three rows are still there and selected, so returning to the app has neither closed the
    // guide nor opened the question about missing access.
    const getSelectedRows = () => screen.queryAllByRole('checkbox', { checked: true });
    expect(getSelectedRows()).toHaveLength(3);
    await tap('Call reminder', 'Notifications', 'Music control');
    expect(getSelectedRows()).toHaveLength(0);
    await tap('Get access');
    // With nothing selected there is nothing to ask for. The guide closes without a visit to the
    // system settings and without storing a request.
    expect([pop.mock.calls.length, openSettingsSpy.mock.calls]).toEqual([1, []]);
    expect(await hasRequestedAccess()).toBe(false);
  });
});
