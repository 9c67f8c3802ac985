import { WatchSettings } from '../../src/device/enumerations';
import { addDays, startOfDay } from '../../src/platform/dates/calendar';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';
import { nextFace } from '../watch/faces';
import { isFirstModel, qrText } from '../watch/models';
import type { WatchNotice } from '../watch/reminders';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { WatchSport } from '../watch/sports';
import { changeFaces } from './faceChange';
import { type Failing, unreachable } from './failures';
import { obstacleOfCall, obstacleOfMessage } from './incoming';
import { NOTICE_SOURCES } from './noticeSources';
import { onOff } from './operations/onOff';
import type { Services } from './services';
import { TransferEnd } from './Transfers';

/** The watch tells the phone of these. */
const REPORTED_SWITCHES: Readonly<Record<string, string>> = {
  [WatchSettings.disturb_mode]: 'disturb',
  [WatchSettings.bright_screen]: 'bright',
};

/** What can happen around the app: the panel offers it to people, and tests call it. */
export function createHappenings({ simulation, binder, radio, linkedWorkout, transfers, camera }: Services) {
  const { phone, links, around } = simulation;

  /** A watch says something of its own accord, which only a connected phone can hear. */
  const report: typeof around.emit = (event, payload) => around.emit(event, payload);
  const whenConnected = (watch: SimulatedWatch, tell: () => void) => {
    if (links.isOpen(watch.mac)) tell();
  };

  /** By the watch's address: its cycle before the period that its wearer may take back. */
  const earlierCycles = new Map<string, FemaleCycleConfig>();
  const changeCycle = (watch: SimulatedWatch, change: Partial<FemaleCycleConfig>) => {
    const cycle = { ...watch.state.value.lists.cycle, ...change };
    watch.changeLists({ cycle });
    whenConnected(watch, () => report('FemaleConfigEvent', cycle));
  };

  const connected = () => simulation.watchNamed(links.macs[0] ?? '');
  let lastNotice = 'nothing yet';
  const show = (notice: WatchNotice, obstacle: string | undefined) => {
    lastNotice = obstacle ? `stayed on the phone, because ${obstacle}` : 'reached the watch';
    if (!obstacle) connected()?.state.change({ notice });
  };

  return {
    /** An app of the phone has something to say. */
    receiveMessage(app: string): void {
      const source = NOTICE_SOURCES.find(({ name }) => name === app);
      if (!source) return;
      show({ title: app, text: 'Ben: Are you coming?' }, obstacleOfMessage(simulation, connected(), source));
    },
    receiveCall: () => show({ title: 'Mum', text: 'is calling' }, obstacleOfCall(simulation, connected())),
    /** Where the last message or call has got to. */
    lastNotice: () => lastNotice,

    answerOnWatch(watch: SimulatedWatch, isWelcome: boolean): void {
      if (binder.asking === watch.mac) binder.answerOnWatch(isWelcome);
    },

    putInReach(watch: SimulatedWatch, isInReach: boolean): void {
      watch.state.change({ isInReach });
      if (isInReach) return;
      binder.cancel(watch.mac, unreachable());
      links.lose(watch.mac);
    },

    /** The watch no longer knows the phone, which still has it among its Bluetooth devices. */
    removePairing(watch: SimulatedWatch): void {
      watch.state.change({ isPaired: false });
      links.lose(watch.mac);
    },

    switchBluetooth: (isOn: boolean) => radio.switch(isOn),
    switchPositioning: (isPositioningOn: boolean) => phone.change({ isPositioningOn }),

    setBattery(watch: SimulatedWatch, battery: number, isCharging: boolean): void {
      watch.live();
      watch.state.change({ battery, isCharging });
      whenConnected(watch, () => report('DeviceBaseEvent', watch.batteryReport()));
    },

    startWorkout: (watch: SimulatedWatch, sport: WatchSport) => watch.startWorkout(sport),
    pauseOrResumeWorkout(watch: SimulatedWatch): void {
      if (linkedWorkout.isOn(watch)) linkedWorkout.press('pauseOrResume');
      else watch.pauseOrResumeWorkout();
    },
    endWorkout(watch: SimulatedWatch): void {
      if (linkedWorkout.isOn(watch)) linkedWorkout.press('end');
      else watch.endWorkout();
    },

    /** The watch shows its code to the phone's camera. */
    showCode({ model }: SimulatedWatch): void {
      for (const look of [...camera]) look(qrText(model));
    },

    askForWeather(watch: SimulatedWatch): void {
      whenConnected(watch, () =>
        report(
          'DeviceBaseEvent',
          isFirstModel(watch.model.pid)
            ? { category: 'weather' }
            : { category: 'weather_language', value: watch.state.value.settings.language || 'en_US' },
        ),
      );
    },
    askForAssistance: (watch: SimulatedWatch) =>
      whenConnected(watch, () => report('DeviceBaseEvent', { category: 'request_epoFile' })),
    askForHeartStatistics: (watch: SimulatedWatch) =>
      whenConnected(watch, () => report('HeartRateEvent', { category: 'HeartRate' })),

    /** The wearer turns a switch on the watch itself. */
    turnSwitch(watch: SimulatedWatch, name: string, isOn: boolean): void {
      watch.changeSwitch(name, isOn);
      const category = REPORTED_SWITCHES[name];
      if (category) {
        whenConnected(watch, () => report('DeviceBaseEvent', { category, result: onOff(isOn) }));
      }
    },

    showNextFace: (watch: SimulatedWatch) =>
      changeFaces(simulation, watch, nextFace(watch.state.value.faces)),
    switchAlarm(watch: SimulatedWatch, index: number, isOn: boolean): void {
      const alarms = watch.state.value.lists.alarms.map((alarm, place) =>
        place === index ? { ...alarm, isOn } : alarm,
      );
      watch.changeLists({ alarms });
    },
    completeTask(watch: SimulatedWatch, id: string, isComplete: boolean): void {
      const tasks = watch.state.value.lists.tasks.map((task) =>
        task.id === id ? { ...task, isComplete } : task,
      );
      watch.changeLists({ tasks });
    },

    stopRinging(watch: SimulatedWatch): void {
      if (!watch.state.value.isRinging) return;
      watch.state.change({ isRinging: false });
      whenConnected(watch, () => report('DeviceBaseEvent', { category: 'findWatch' }));
    },

    /** The wearer tells the watch that a period has begun today. */
    beginPeriod(watch: SimulatedWatch): void {
      const today = startOfDay(around.clock.now());
      const seconds = (date: Date) => String(date.getTime() / 1000);
      const { cycle } = watch.state.value.lists;
      earlierCycles.set(watch.mac, cycle);
      changeCycle(watch, {
        notifySwitch: true,
        cycleStartDate: seconds(today),
        cycleMarkStartDate: seconds(today),
        cycleMarkEndDate: seconds(addDays(today, cycle.period - 1)),
      });
    },
    takeBackPeriod(watch: SimulatedWatch): void {
      changeCycle(watch, earlierCycles.get(watch.mac) ?? { cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
      earlierCycles.delete(watch.mac);
    },

    /** The watch gives up on the file that it is being sent. */
    failTransfer: () => transfers.stop(TransferEnd.failed),

    slowDown: (delay: number) => Object.assign(simulation.faults, { delay }),
    /** Makes an operation of the phone fail until it is told otherwise. */
    fail: (operation: string, way: Failing = 'with an error') =>
      simulation.faults.failing.set(operation, way),
    endFailures: () => simulation.faults.failing.clear(),
  };
}

export type Happenings = ReturnType<typeof createHappenings>;
