import { createTestNavigation } from '../../app/navigation/testing';
import { type CycleValues, VmMotionMonitoringAccess } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { LOGIN } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { unsetCycle, watchDate } from './cycleConfig';
import { dateToDay } from './days';
import { type FemaleHealthParams, FemaleHealthScreen } from './FemaleHealthScreen';

/** A watch that takes its time, refuses, and sometimes takes what it seems to have refused. */
export class FakeWatch {
  config: FemaleCycleConfig = {
    ...unsetCycle,
    isPredictionOpen: true,
    cycleStartDate: watchDate(dateToDay(new Date(2026, 0, 1))),
  };
  mood: 'takes' | 'refuses' | 'takes, but fails to say so' = 'takes';
  delay = () => 0;

  read = async () => {
    await this.answer();
    if (this.mood === 'refuses') throw new Error('refused');
    return { ...this.config };
  };

  write = async (config: FemaleCycleConfig) => {
    const { mood } = this;
    await this.answer();
    if (mood !== 'refuses') this.config = config;
    await this.answer();
    if (mood !== 'takes') throw new Error('refused');
  };

  /** By its wearer. */
  change(config: Partial<FemaleCycleConfig>): void {
    this.config = { ...this.config, ...config };
    appEvents.emit('FemaleConfigEvent', this.config);
  }

  private answer = () => new Promise((resolve) => setTimeout(resolve, this.delay()));
}

/** What the pages of the cycle reach: watches by their address, the cloud, and the phone's reminders. */
export class Surroundings {
  readonly watches: Record<string, FakeWatch> = { aa: new FakeWatch() };
  readonly uploads: CycleValues[] = [];
  isCloudDown = false;
  reminders: FemaleCycleConfig | undefined;

  constructor(cloudDelay = () => 0) {
    const { devicesManager, appManager } = Iot;
    const watch = (mac: string) => this.watches[mac] ?? new FakeWatch();
    jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    jest.spyOn(devicesManager, 'getFemaleCycleConfig').mockImplementation((mac) => watch(mac).read());
    jest
      .spyOn(devicesManager, 'setFemaleCycleConfig')
      .mockImplementation((mac, config) => watch(mac).write(config));
    jest.spyOn(appManager, 'setFemaleHealthNotificationTask').mockImplementation(async (task) => {
      this.reminders = task;
    });
    jest.spyOn(appManager, 'cancelFemaleHealthNotificationTask').mockImplementation(async () => {
      this.reminders = undefined;
    });
    jest
      .spyOn(VmMotionMonitoringAccess.prototype, '_onUpdateWomenHealthData')
      .mockImplementation((values, onSuccess, onFailure) => {
        setTimeout(() => {
          if (this.isCloudDown) return onFailure?.(new CloudFailure({ message: 'down' }));
          this.uploads.push(values);
          onSuccess?.({ code: 2000 } as never);
        }, cloudDelay());
      });
  }
}

export const loginOf = (userId: number) => ({ ...LOGIN, userVO: { ...LOGIN.userVO, userId } });

export function openCalendar(userId: number, connectedMac = 'aa'): FemaleHealthScreen {
  const params: FemaleHealthParams = { loginInfo: loginOf(userId), connectedMac };
  const screen = new FemaleHealthScreen(createTestNavigation(params) as never);
  screen.onMount();
  return screen;
}
