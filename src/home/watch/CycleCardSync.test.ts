/*
 * Feeds cycle settings from a mocked watch into CycleCardSync and checks where they end up: on the
 * home card, in the cloud upload, and in the record of watches that have no settings yet.
 * Responses are held back, rejected or overtaken by a logout to check the order of events. The
 * clock is faked before each test, so a test has to call waitForUpdates before it looks at work
 * that was started without being awaited.
 */
import { onToast } from '../../app/widgets/testing';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { createTestHomeScreen } from '../testing';
import { CycleCardSync } from './CycleCardSync';

jest.mock('../../cloud/VmWatchFetchAccess');
const uploadCycle = mockRequest('_onUpdateWomenHealthData', () => {});

/**
 * Local midnight in seconds, the unit of the watch. The card and the upload use milliseconds, so
 * the tests expect the same digits followed by 000.
 */
const startSeconds = new Date(2026, 11, 22).getTime() / 1000;

const cycleConfig = {
  notifySwitch: true,
  period: 5,
  cyclePeriod: 30,
  cycleStartDate: String(startSeconds),
  cycleMarkStartDate: '0',
  cycleMarkEndDate: '0',
} as FemaleCycleConfig;

/**
 * The async variant also lets pending promise callbacks run between timers, which a chain of
 * mocked reads and uploads needs.
 */
const waitForUpdates = () => jest.advanceTimersByTimeAsync(50);

let reactLog: jest.SpyInstance;

beforeEach(async () => {
  // Wait for the cache before the clock is faked, because a load that depends on a timer would
  // never finish afterwards.
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  reactLog = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
});

it('shows the cycle from the watch, and writes no dates to the log', async () => {
  const homeScreen = createTestHomeScreen();
  const cycleCardSync = new CycleCardSync(homeScreen);
  const getCycleConfig = jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);

  // With the switch off and a start of '0', the watch counts as unconfigured: it is remembered and
  // nothing is uploaded. The lookup with 'AA' checks that the case of the MAC address doesn't
  // matter.
  getCycleConfig.mockResolvedValue({ ...cycleConfig, notifySwitch: false, cycleStartDate: '0' });
  await cycleCardSync._getFemaleConfig('aa');
  expect(cycleCardSync.isFirstUseFemaleHealth('AA')).toBe(true);
  expect(uploadCycle).not.toHaveBeenCalled();

  getCycleConfig.mockResolvedValue(cycleConfig);
  await cycleCardSync._getFemaleConfig('aa');
  await waitForUpdates();
  expect(cycleCardSync.isFirstUseFemaleHealth('aa')).toBe(false);
  expect(homeScreen.state.cycleData.startTime).toBe(`${startSeconds}000`);

  // The event carries no MAC address. The listener takes it from currentMac, so this has to be set
  // before the event is emitted.
  ConnectDevicePresence.getInstance().currentMac = 'aa';
  cycleCardSync._onWatchConfigChangeListener();
  // The refresh after the event reads the watch again, so the mock must return the same settings
  // as the event. The switch is still on, so a start of '0' counts as configured here and reaches
  // both the card and the upload.
  getCycleConfig.mockResolvedValue({ ...cycleConfig, cycleStartDate: '0' });
  appEvents.emit('FemaleConfigEvent', { ...cycleConfig, cycleStartDate: '0' });
  await waitForUpdates();
  expect(homeScreen.state.cycleData.startTime).toBe('0');
  expect(uploadCycle.mock.calls.map(([{ femaleRecentTime }]) => femaleRecentTime)).toEqual([
    `${startSeconds}000`,
    '0',
  ]);
  homeScreen.onUnmount();
  // Finds a logged start in either unit, because the milliseconds begin with the same digits as
  // the seconds.
  expect(JSON.stringify(reactLog.mock.calls)).not.toContain(String(startSeconds));
});

it("does not upload the cycle of a watch to the next user's account", async () => {
  const homeScreen = createTestHomeScreen();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const getCycleConfig = jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig');
  // The first read ends the session before it returns, so _getFemaleConfig finds the screen
  // unmounted and drops the settings. Further reads would succeed, so a wrongly started refresh
  // could still lead to an upload.
  getCycleConfig.mockResolvedValue(cycleConfig).mockImplementationOnce(async () => {
    homeScreen.onUnmount();
    startUserSession();
    return cycleConfig;
  });
  await new CycleCardSync(homeScreen)._getFemaleConfig('slow');
  await waitForUpdates();
  expect(uploadCycle).not.toHaveBeenCalled();
});

it('shows no error if the watch does not return its cycle settings after it has connected', async () => {
  const showMessage = jest.fn();
  onToast(showMessage);
  const cycleCardSync = new CycleCardSync(createTestHomeScreen());
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const getCycleConfig = jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig');
  // The first read comes from _getFemaleConfig, the second from the refresh that it triggers. The
  // count of 2 below proves that the failing read took place, as the check for no message would
  // mean little without it.
  getCycleConfig.mockResolvedValueOnce(cycleConfig).mockRejectedValueOnce(new Error());
  await cycleCardSync._getFemaleConfig('silent');
  await waitForUpdates();
  expect(getCycleConfig).toHaveBeenCalledTimes(2);
  expect(showMessage).not.toHaveBeenCalled();
});

it('asks for the first setup of the cycle only for watches that have reported no settings', async () => {
  const cycleCardSync = new CycleCardSync(createTestHomeScreen());
  // Keeps the resolve function of each read by MAC address, so that the test decides which watch
  // responds first.
  const respondFunctions = new Map<string, (config: FemaleCycleConfig) => void>();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest
    .spyOn(Iot.devicesManager, 'getFemaleCycleConfig')
    .mockImplementation((mac) => new Promise((resolve) => respondFunctions.set(mac, resolve)));
  const getFirstUses = () => ['new', 'configured'].map((mac) => cycleCardSync.isFirstUseFemaleHealth(mac));

  void cycleCardSync._getFemaleConfig('new');
  void cycleCardSync._getFemaleConfig('configured');
  await waitForUpdates();
  // A watch that hasn't responded yet is unknown, not unconfigured, so neither one asks for the
  // setup.
  expect(getFirstUses()).toEqual([false, false]);
  // The previous watch responds last.
  respondFunctions.get('configured')?.(cycleConfig);
  await waitForUpdates();
  respondFunctions.get('new')?.({ ...cycleConfig, notifySwitch: false, cycleStartDate: '0' });
  await waitForUpdates();
  expect(getFirstUses()).toEqual([true, false]);

  // Finishing the setup on the phone clears the mark at once, without another report from the
  // watch.
  cycleCardSync.onCycleSetUp('new');
  expect(getFirstUses()).toEqual([false, false]);
});
