import { WatchSettings } from '../../src/device/enumerations';
import { addDays, startOfDay } from '../../src/platform/dates/calendar';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';
import { selectNextFace } from '../watch/faces';
import type { WatchNotice } from '../watch/reminders';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { WatchSport } from '../watch/sports';
import { getQrCodeText, isFirstModel } from '../watch/watchInfo';
import { TransferEnd } from './FileTransfers';
import { createUnreachableFailure, type FailureMode } from './failures';
import { findCallBlocker, findMessageBlocker } from './forwardingBlockers';
import { NOTICE_SOURCES } from './noticeSources';
import { encodeSwitch } from './operations/encodeSwitch';
import type { Services } from './services';
import { updateWatchFaces } from './updateWatchFaces';

/** Switches that the watch reports when the wearer changes them. */
const EVENT_CATEGORIES_BY_SWITCH: Readonly<Record<string, string>> = {
  [WatchSettings.disturb_mode]: 'disturb',
  [WatchSettings.bright_screen]: 'bright',
};

/** Creates the actions that the panel offers to simulate what happens around the app. Tests call them, too. */
export function createPanelActions({
  simulation,
  connector,
  bluetooth,
  joinedWorkout,
  transfers,
  qrCodeListeners,
}: Services) {
  const { phoneState, connections, environment } = simulation;

  /** Emits an event that the watch sends by itself. Call it only if the watch is connected. */
  const emitFromWatch: typeof environment.emit = (event, payload) => environment.emit(event, payload);
  const runIfConnected = (watch: SimulatedWatch, action: () => void) => {
    if (connections.isConnected(watch.mac)) action();
  };

  /** Cycle data from before the wearer marked the start of a period, by MAC address. `undoPeriod` restores it. */
  const previousCycles = new Map<string, FemaleCycleConfig>();
  const updateCycle = (watch: SimulatedWatch, changes: Partial<FemaleCycleConfig>) => {
    const cycle = { ...watch.state.value.lists.cycle, ...changes };
    watch.updateLists({ cycle });
    runIfConnected(watch, () => emitFromWatch('FemaleConfigEvent', cycle));
  };

  const findConnectedWatch = () => simulation.findWatch(connections.connectedMacs[0] ?? '');
  let lastNoticeResult = 'nothing yet';
  const forwardNotice = (notice: WatchNotice, blocker: string | undefined) => {
    lastNoticeResult = blocker ? `not shown on the watch, because ${blocker}` : 'shown on the watch';
    if (!blocker) findConnectedWatch()?.state.update({ notice });
  };

  return {
    /** Simulates a notification from an app on the phone. */
    receiveMessage(appName: string): void {
      const source = NOTICE_SOURCES.find(({ name }) => name === appName);
      if (!source) return;
      forwardNotice(
        { title: appName, text: 'Ben: Are you coming?' },
        findMessageBlocker(simulation, findConnectedWatch(), source),
      );
    },
    receiveCall: () =>
      forwardNotice({ title: 'Mum', text: 'is calling' }, findCallBlocker(simulation, findConnectedWatch())),
    /** Returns whether the last message or call reached the watch, or why not. */
    getLastNoticeResult: () => lastNoticeResult,

    answerPairingRequest(watch: SimulatedWatch, isAccepted: boolean): void {
      if (connector.macAwaitingConfirmation === watch.mac) connector.answerPairingRequest(isAccepted);
    },

    setInReach(watch: SimulatedWatch, isInReach: boolean): void {
      watch.state.update({ isInReach });
      if (isInReach) return;
      connector.cancel(watch.mac, createUnreachableFailure());
      connections.loseConnection(watch.mac);
    },

    /** Removes the pairing on the watch only. The phone still has it in its Bluetooth settings. */
    removePairing(watch: SimulatedWatch): void {
      watch.state.update({ isPaired: false });
      connections.loseConnection(watch.mac);
    },

    setBluetooth: (isOn: boolean) => bluetooth.setEnabled(isOn),
    setPositioning: (isPositioningOn: boolean) => phoneState.update({ isPositioningOn }),

    setBattery(watch: SimulatedWatch, battery: number, isCharging: boolean): void {
      watch.createRecordsUntilNow();
      watch.state.update({ battery, isCharging });
      runIfConnected(watch, () => emitFromWatch('DeviceBaseEvent', watch.getBatteryEvent()));
    },

    startWorkout: (watch: SimulatedWatch, sport: WatchSport) => watch.startWorkout(sport),
    toggleWorkoutPause(watch: SimulatedWatch): void {
      if (joinedWorkout.hasJoined(watch)) joinedWorkout.pressButton('pauseOrResume');
      else watch.toggleWorkoutPause();
    },
    endWorkout(watch: SimulatedWatch): void {
      if (joinedWorkout.hasJoined(watch)) joinedWorkout.pressButton('end');
      else watch.endWorkout();
    },

    /** Shows the watch's QR code to the phone's camera. */
    showQrCode({ info }: SimulatedWatch): void {
      for (const onQrCode of [...qrCodeListeners]) onQrCode(getQrCodeText(info));
    },

    requestWeather(watch: SimulatedWatch): void {
      runIfConnected(watch, () =>
        emitFromWatch(
          'DeviceBaseEvent',
          isFirstModel(watch.info.pid)
            ? { category: 'weather' }
            : { category: 'weather_language', value: watch.state.value.settings.language || 'en_US' },
        ),
      );
    },
    requestAssistanceData: (watch: SimulatedWatch) =>
      runIfConnected(watch, () => emitFromWatch('DeviceBaseEvent', { category: 'request_epoFile' })),
    requestHeartStatistics: (watch: SimulatedWatch) =>
      runIfConnected(watch, () => emitFromWatch('HeartRateEvent', { category: 'HeartRate' })),

    /** Simulates that the wearer changes a switch on the watch. */
    setSwitch(watch: SimulatedWatch, key: string, isOn: boolean): void {
      watch.setSwitch(key, isOn);
      const category = EVENT_CATEGORIES_BY_SWITCH[key];
      if (category) {
        runIfConnected(watch, () =>
          emitFromWatch('DeviceBaseEvent', { category, result: encodeSwitch(isOn) }),
        );
      }
    },

    showNextFace: (watch: SimulatedWatch) =>
      updateWatchFaces(simulation, watch, selectNextFace(watch.state.value.faces)),
    setAlarm(watch: SimulatedWatch, index: number, isOn: boolean): void {
      const alarms = watch.state.value.lists.alarms.map((alarm, alarmIndex) =>
        alarmIndex === index ? { ...alarm, isOn } : alarm,
      );
      watch.updateLists({ alarms });
    },
    setTaskComplete(watch: SimulatedWatch, id: string, isComplete: boolean): void {
      const tasks = watch.state.value.lists.tasks.map((task) =>
        task.id === id ? { ...task, isComplete } : task,
      );
      watch.updateLists({ tasks });
    },

    stopRinging(watch: SimulatedWatch): void {
      if (!watch.state.value.isRinging) return;
      watch.state.update({ isRinging: false });
      runIfConnected(watch, () => emitFromWatch('DeviceBaseEvent', { category: 'findWatch' }));
    },

    /** Simulates that the wearer marks today as the start of a period. */
    startPeriod(watch: SimulatedWatch): void {
      const today = startOfDay(environment.clock.now());
      const toUnixSeconds = (date: Date) => String(date.getTime() / 1000);
      const { cycle } = watch.state.value.lists;
      previousCycles.set(watch.mac, cycle);
      updateCycle(watch, {
        notifySwitch: true,
        cycleStartDate: toUnixSeconds(today),
        cycleMarkStartDate: toUnixSeconds(today),
        cycleMarkEndDate: toUnixSeconds(addDays(today, cycle.period - 1)),
      });
    },
    undoPeriod(watch: SimulatedWatch): void {
      updateCycle(watch, previousCycles.get(watch.mac) ?? { cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
      previousCycles.delete(watch.mac);
    },

    /** Simulates that the file transfer fails on the watch. */
    failTransfer: () => transfers.stopTransfer(TransferEnd.failed),

    setResponseDelay: (delayMs: number) => Object.assign(simulation.faults, { delayMs }),
    /** Makes an operation of the phone fail until `clearOperationFailures` is called. */
    setOperationFailure: (operation: string, failureMode: FailureMode = 'error') =>
      simulation.faults.failureModes.set(operation, failureMode),
    clearOperationFailures: () => simulation.faults.failureModes.clear(),
  };
}

export type PanelActions = ReturnType<typeof createPanelActions>;
