import { ConsoleLog } from '../platform/ConsoleLog';
import type { SportLinkDataEvent } from '../platform/eventPayloads';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { isSameWatch } from './presence/connectTypes';

const END_ACTION = '05';
const ANY_SPORT = '00';
const JOINED_WATCH_KEY = 'WORKOUTPARTNER';

/**
 * Some watches report "end" each time the phone ends the workout, even if nobody has pressed "End". So the phone ignores
 * "end" for this long after it has responded to one. Otherwise, the two would respond to each other forever.
 */
const MIN_END_INTERVAL_MS = 15_000;

/**
 * This interval applies instead until the watch has confirmed the response. If the response was lost, the user presses
 * "End" again. They need longer for that than the watch needs to report "end" by itself.
 */
const MIN_UNCONFIRMED_END_INTERVAL_MS = 3000;

/** A watch that has joined a workout recorded with the phone. */
interface JoinedWatch {
  mac: string;
  /** The watch's code of the sport, with two decimal digits. */
  sportKey: string;
}

/** Tells the watch when a workout that it has joined ends. Otherwise it would stay in the workout. */
class SharedWorkout {
  private isRunning = false;
  /** When the phone last responded to "End" on the watch. */
  private respondedToEndAt = 0;
  /** Whether the watch has confirmed that its workout has ended. */
  private isEndConfirmed = false;

  startWorkout(): void {
    this.isRunning = true;
  }

  /** Saves which watch has joined, because the app may be closed before the workout has ended. */
  saveJoinedWatch(watch: JoinedWatch): void {
    recordStore.save(JOINED_WATCH_KEY, watch).catch(() => this.log('saving which watch has joined failed'));
  }

  /** Ends the workout on the watch. If the watch can't be reached, this is repeated at its next connection. */
  async endWorkout(watch: JoinedWatch): Promise<void> {
    this.isRunning = false;
    const response = await Iot.devicesManager
      .checkSportLinkage(watch.sportKey, END_ACTION, watch.mac)
      .catch(() => undefined);
    this.log(`response of the watch to the end of the workout: ${response}`);
    this.isEndConfirmed = Boolean(response);
    if (response) await recordStore.remove(JOINED_WATCH_KEY).catch(() => {});
  }

  async onWatchConnected(mac: string): Promise<void> {
    const watch = await this.loadWorkoutWatch();
    if (watch && !this.isRunning && isSameWatch(watch.mac, mac)) await this.endWorkout(watch);
  }

  /** Ends the workout on the watch if the user presses "End" there while no workout is running on the phone. */
  async onWatchButton({ sportLinkData, sportStatus }: SportLinkDataEvent, mac: string): Promise<void> {
    if (this.isRunning || sportLinkData !== 'status' || sportStatus !== 'end') return;
    const minIntervalMs = this.isEndConfirmed ? MIN_END_INTERVAL_MS : MIN_UNCONFIRMED_END_INTERVAL_MS;
    if (Date.now() - this.respondedToEndAt < minIntervalMs) return;
    this.respondedToEndAt = Date.now();
    this.isEndConfirmed = false;
    await this.endWorkout((await this.loadWorkoutWatch()) ?? { mac, sportKey: ANY_SPORT });
  }

  private loadWorkoutWatch(): Promise<JoinedWatch | undefined> {
    return recordStore.load<JoinedWatch>(JOINED_WATCH_KEY).catch(() => undefined);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('SharedWorkout', message);
  }
}

export const sharedWorkout = new SharedWorkout();
