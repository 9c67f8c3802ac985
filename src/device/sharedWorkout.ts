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
 * If the watch hasn't confirmed the phone's response after this time, the response was probably lost. Another "end" is
 * then a new press. An earlier one may be the same press, because some watches report it several times.
 */
const CONFIRMATION_TIMEOUT_MS = 3000;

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
  /** For how many milliseconds after that the phone ignores "End". */
  private ignoredMs = 0;

  startWorkout(): void {
    this.isRunning = true;
  }

  /** Saves which watch has joined, because the app may be closed before the workout has ended. */
  saveJoinedWatch(watch: JoinedWatch): void {
    recordStore.save(JOINED_WATCH_KEY, watch).catch(() => this.log('saving which watch has joined failed'));
  }

  /**
   * Ends the workout on the watch. If the watch can't be reached, this is repeated at its next connection. Returns
   * whether the watch has confirmed the end.
   */
  async endWorkout(watch: JoinedWatch): Promise<boolean> {
    this.isRunning = false;
    const response = await Iot.devicesManager
      .checkSportLinkage(watch.sportKey, END_ACTION, watch.mac)
      .catch(() => undefined);
    this.log(`response of the watch to the end of the workout: ${response}`);
    if (!response) return false;
    await recordStore.remove(JOINED_WATCH_KEY).catch(() => {});
    return true;
  }

  async onWatchConnected(mac: string): Promise<void> {
    const watch = await this.loadWorkoutWatch();
    if (watch && !this.isRunning && isSameWatch(watch.mac, mac)) await this.endWorkout(watch);
  }

  /** Ends the workout on the watch if the user presses "End" there while no workout is running on the phone. */
  async onWatchButton({ sportLinkData, sportStatus }: SportLinkDataEvent, mac: string): Promise<void> {
    if (this.isRunning || sportLinkData !== 'status' || sportStatus !== 'end') return;
    const pressedAt = Date.now();
    const elapsedMs = pressedAt - this.respondedToEndAt;
    if (elapsedMs < this.ignoredMs) return;
    // Respond again only once. A watch that never confirms may still report "end" each time.
    const isSecondResponse = elapsedMs < MIN_END_INTERVAL_MS;
    this.respondedToEndAt = pressedAt;
    this.ignoredMs = isSecondResponse ? MIN_END_INTERVAL_MS : CONFIRMATION_TIMEOUT_MS;
    const isConfirmed = await this.endWorkout(
      (await this.loadWorkoutWatch()) ?? { mac, sportKey: ANY_SPORT },
    );
    if (isSecondResponse || this.respondedToEndAt !== pressedAt) return;
    this.ignoredMs = isConfirmed ? MIN_END_INTERVAL_MS : 0;
  }

  private loadWorkoutWatch(): Promise<JoinedWatch | undefined> {
    return recordStore.load<JoinedWatch>(JOINED_WATCH_KEY).catch(() => undefined);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('SharedWorkout', message);
  }
}

export const sharedWorkout = new SharedWorkout();
