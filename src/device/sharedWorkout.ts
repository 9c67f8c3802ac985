import { ConsoleLog } from '../platform/ConsoleLog';
import type { SportLinkDataEvent } from '../platform/eventPayloads';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { isSameWatch } from './presence/connectTypes';

const END = '05';
const ANY_SPORT = '00';
const PARTNER = 'WORKOUTPARTNER';

/** The watch that takes part in a workout of the phone. */
interface Partner {
  mac: string;
  /** The sport's watch code in two decimal digits. */
  sportKey: string;
}

/** Sees to it that no watch stays in a workout that is over: it leaves only when the phone says so. */
class SharedWorkout {
  private isUnderWay = false;

  begin(): void {
    this.isUnderWay = true;
  }

  /** Remembered over a restart, since the app may be ended before the workout is. */
  join(partner: Partner): void {
    recordStore
      .save(PARTNER, partner)
      .catch(() => this.log('the phone has no room for the name of its partner'));
  }

  /** A watch that is out of reach hears of it with its next connection. */
  async end(partner: Partner): Promise<void> {
    this.isUnderWay = false;
    const answer = await Iot.devicesManager
      .checkSportLinkage(partner.sportKey, END, partner.mac)
      .catch(() => undefined);
    this.log(`the watch answers ${answer} to the end`);
    if (answer) await recordStore.remove(PARTNER).catch(() => {});
  }

  async onConnected(mac: string): Promise<void> {
    const partner = await this.partner();
    if (partner && !this.isUnderWay && isSameWatch(partner.mac, mac)) await this.end(partner);
  }

  /** Its wearer presses "End", but the phone knows of no workout. */
  async onWatch({ sportLinkData, sportStatus }: SportLinkDataEvent, mac: string): Promise<void> {
    if (this.isUnderWay || sportLinkData !== 'status' || sportStatus !== 'end') return;
    await this.end((await this.partner()) ?? { mac, sportKey: ANY_SPORT });
  }

  private partner(): Promise<Partner | undefined> {
    return recordStore.load<Partner>(PARTNER).catch(() => undefined);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('SharedWorkout', message);
  }
}

export const sharedWorkout = new SharedWorkout();
