/*
 * Runs the real cycle screen against a simulated watch, cloud and reminder scheduler.
 * `FakeEnvironment` puts Jest spies in place of the native and cloud calls, so it has to be
 * created before `openCycleCalendar` mounts a screen. Calls for a watch go to the `FakeWatch` with
 * that MAC address, whose `behaviour` decides whether and when they succeed. Delays run on
 * `setTimeout`, so a test with fake timers has to advance them.
 */
import { createTestNavigation } from '../../app/navigation/testing';
import { type CycleValues, VmMotionMonitoringAccess } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { LOGIN_INFO } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { DEFAULT_TIMEOUT_MS } from '../../platform/withTimeout';
import { dayToWatchDate, defaultCycleConfig } from './cycleConfig';
import { dateToEpochDay } from './epochDays';
import { type FemaleHealthParams, FemaleHealthScreen } from './FemaleHealthScreen';

/** A simulated watch that can respond late or never, reject data, or store it without confirming. */
export class FakeWatch {
  config: FemaleCycleConfig = {
    ...defaultCycleConfig,
    isPredictionOpen: true,
    cycleStartDate: dayToWatchDate(dateToEpochDay(new Date(2026, 0, 1))),
  };
  behaviour: 'accepts' | 'rejects' | 'accepts without response' | 'responds late' | 'never responds' =
    'accepts';
  getDelayMs = () => 0;

  /**
   * Hands out a copy, so that a caller can't change the watch's settings through it.
   */
  read = async () => {
    await this.waitForResponse();
    if (this.behaviour === 'rejects') throw new Error('rejected');
    return { ...this.config };
  };

  write = async (config: FemaleCycleConfig) => {
    // Remembered at the start, so that a change of behaviour during the wait doesn't alter whether
    // this write is stored or confirmed.
    const { behaviour } = this;
    await this.waitForResponse();
    // Stored between the two waits, so a write can time out before or after the watch has taken
    // the data. With 'never responds', the first wait never ends and nothing is stored.
    if (behaviour !== 'rejects') this.config = config;
    await this.waitForResponse();
    // With 'accepts without response', the caller sees a failure although the settings are already
    // stored.
    if (behaviour === 'rejects' || behaviour === 'accepts without response') throw new Error('rejected');
  };

  /** Changes the settings as if the user had done it on the watch. */
  changeOnWatch(config: Partial<FemaleCycleConfig>): void {
    this.config = { ...this.config, ...config };
    appEvents.emit('FemaleConfigEvent', this.config);
  }

  private waitForResponse = () =>
    new Promise((resolve) => {
      const delayMs = this.behaviour === 'responds late' ? DEFAULT_TIMEOUT_MS + 5000 : this.getDelayMs();
      // Otherwise the promise stays pending for good, even if the behaviour changes later, and the
      // caller needs its own timeout.
      if (this.behaviour !== 'never responds') setTimeout(resolve, delayMs);
    });
}

/** Mocks what the cycle screens use: watches by MAC address, the cloud, and the phone's reminders. */
export class FakeEnvironment {
  readonly watches: Record<string, FakeWatch> = { aa: new FakeWatch() };
  readonly uploads: CycleValues[] = [];
  isCloudOffline = false;
  scheduledReminders: FemaleCycleConfig | undefined;

  constructor(getCloudDelayMs = () => 0) {
    const { devicesManager, appManager } = Iot;
    // An unknown address gets a new watch on each call, so what is written to it can't be read
    // back.
    const getWatch = (mac: string) => this.watches[mac] ?? new FakeWatch();
    jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    jest.spyOn(devicesManager, 'getFemaleCycleConfig').mockImplementation((mac) => getWatch(mac).read());
    jest
      .spyOn(devicesManager, 'setFemaleCycleConfig')
      .mockImplementation((mac, config) => getWatch(mac).write(config));
    jest.spyOn(appManager, 'setFemaleHealthNotificationTask').mockImplementation(async (task) => {
      this.scheduledReminders = task;
    });
    jest.spyOn(appManager, 'cancelFemaleHealthNotificationTask').mockImplementation(async () => {
      this.scheduledReminders = undefined;
    });
    jest
      .spyOn(VmMotionMonitoringAccess.prototype, '_onUpdateWomenHealthData')
      .mockImplementation((values, onSuccess, onFailure) => {
        // Whether the cloud is offline is decided when the delay is over, not when the upload
        // begins. Failed uploads are not recorded.
        setTimeout(() => {
          if (this.isCloudOffline) return onFailure?.(new CloudFailure({ message: 'down' }));
          this.uploads.push(values);
          onSuccess?.({ code: 2000 } as never);
        }, getCloudDelayMs());
      });
  }
}

export const createLoginInfo = (userId: number) => ({
  ...LOGIN_INFO,
  userVO: { ...LOGIN_INFO.userVO, userId },
});

/**
 * Mounts the screen by hand, as nothing renders it. The caller has to call `onUnmount` when done.
 */
export function openCycleCalendar(userId: number, connectedMac = 'aa'): FemaleHealthScreen {
  const params: FemaleHealthParams = { loginInfo: createLoginInfo(userId), connectedMac };
  const screen = new FemaleHealthScreen(createTestNavigation(params) as never);
  screen.onMount();
  return screen;
}
