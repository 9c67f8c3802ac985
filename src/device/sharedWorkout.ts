import { ConsoleLog } from '../platform/ConsoleLog';
import type { SportLinkDataEvent } from '../platform/eventPayloads';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { isSameWatch } from './presence/connectTypes';

const END_ACTION = '05';
const ANY_SPORT = '00';
const JOINED_WATCH_KEY = 'WORKOUTPARTNER';

/** The watch that takes part in a workout of the phone. */
interface JoinedWatch {
  mac: string;
  /** The sport's watch code in two decimal digits. */
  sportKey: string;
}

/** Sees to it that no watch stays in a workout that is over: it leaves only when the phone says so. */
class SharedWorkout {
  private isRunning = false;

  start(): void {
    this.isRunning = true;
  }

  /** Remembered over a restart, since the app may be ended before the workout is. */
  addWatch(watch: JoinedWatch): void {
    recordStore
      .save(JOINED_WATCH_KEY, watch)
      .catch(() => this.log('the phone has no room for the name of its partner'));
  }

  /** A watch that is out of reach hears of it with its next connection. */
  async end(watch: JoinedWatch): Promise<void> {
    this.isRunning = false;
    const response = await Iot.devicesManager
      .checkSportLinkage(watch.sportKey, END_ACTION, watch.mac)
      .catch(() => undefined);
    this.log(`the watch answers ${response} to the end`);
    if (response) await recordStore.remove(JOINED_WATCH_KEY).catch(() => {});
  }

  async onWatchConnected(mac: string): Promise<void> {
    const watch = await this.loadJoinedWatch();
    if (watch && !this.isRunning && isSameWatch(watch.mac, mac)) await this.end(watch);
  }

  /** Its wearer presses "End", but the phone knows of no workout. */
  async onWatchButton({ sportLinkData, sportStatus }: SportLinkDataEvent, mac: string): Promise<void> {
    if (this.isRunning || sportLinkData !== 'status' || sportStatus !== 'end') return;
    await this.end((await this.loadJoinedWatch()) ?? { mac, sportKey: ANY_SPORT });
  }

  private loadJoinedWatch(): Promise<JoinedWatch | undefined> {
    return recordStore.load<JoinedWatch>(JOINED_WATCH_KEY).catch(() => undefined);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('SharedWorkout', message);
  }
}

export const sharedWorkout = new SharedWorkout();
