/*
 * Brings a watch into a running workout and passes data both ways. A start that gets the expected
 * answer stores the watch's address and sets `isSportLink`. Without that flag, pauses, figures and
 * connection changes are ignored, while button presses still reach the orders. A pause or resume
 * that gets no answer clears the flag again, whereas a disconnect only starts a timer.
 */
import { ConnectDevicePresence, ConnectState, isSameWatch } from '../../device/ConnectDevicePresence';
import { isHexadecimal } from '../../device/hexadecimal';
import { sharedWorkout } from '../../device/sharedWorkout';
import type { ConnectPresenceEvent, SportLinkDataEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { isOver } from './course';
import type { ExerciseCore } from './ExerciseCore';
import { watchSpeedText } from './figures';
import type { Measurements } from './Measurements';

const Command = { start: '02', pause: '03', resume: '04' } as const;
/**
 * The answer to the start that counts as joining, by kind of phone. Any other answer leaves the
 * workout without a watch.
 */
const JOINED = { android: '0282', ios: '82' } as const;

/** A watch that stays away for so long takes its wearer's workout with it. */
const LONGEST_ABSENCE = 5 * 60 * 1000;

/**
 * Hexadecimal digits in each field of `sportValue`.
 */
const FIELD_LENGTH = 8;

const ignoreFailure = () => {};

export interface WatchOrders {
  pause(): void;
  resume(): void;
  end(): void;
  /** The watch has not come back. */
  giveUp(): void;
}

/** The watch's part in a workout: it measures, it is told of pauses, and its buttons drive the phone. */
export class WatchLink {
  /**
   * In order of arrival, without zeros.
   */
  readonly heartRates: number[] = [];
  /** The watch that has joined. */
  private mac = '';
  /**
   * Cancels the timer that a disconnect has started.
   */
  private stopWaiting: (() => void) | undefined;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly measurements: Measurements,
    private readonly orders: WatchOrders,
  ) {}

  listen(): void {
    this.exercise.listen('SportLinkDataEvent', (event) => this.onWatch(event));
    this.exercise.listen('ConnectPresenceEvent', (event) => this.onConnection(event));
  }

  async start(): Promise<void> {
    const { exercise } = this;
    // Read before the wait, so that the watch that joins is the one that was asked, even if the
    // current one changes meanwhile.
    const mac = ConnectDevicePresence.getInstance().currentMac;
    sharedWorkout.begin();
    const answer = await this.send(Command.start, mac);
    // The workout may have ended while the answer was on its way.
    if (answer !== JOINED[phone.kind] || isOver(exercise.state.course)) return;
    this.mac = mac;
    sharedWorkout.join({ mac, sportKey: this.sportKey });
    if (phone.kind === 'ios') Iot.devicesManager.listerSportData(mac).catch(ignoreFailure);
    exercise.setState({ isSportLink: true });
    // A pause during the wait was not sent, because `isSportLink` was still false. So this has to
    // follow `setState`.
    if (!exercise.isRunning) this.pause();
  }

  pause(): void {
    void this.tell(Command.pause);
  }

  resume(): void {
    void this.tell(Command.resume);
  }

  /** Also where nobody has joined: the answer to the start may still be on its way. */
  end(): Promise<void> {
    this.stopWaiting?.();
    const mac = this.mac || ConnectDevicePresence.getInstance().currentMac;
    return sharedWorkout.end({ mac, sportKey: this.sportKey });
  }

  /** Has the watch look out for this sport, too. */
  async announceSport(): Promise<void> {
    const { devicesManager } = Iot;
    const isConnected = await devicesManager.isDeviceConnecting().catch(() => false);
    if (!isConnected) return;
    const { sportType } = this.exercise.sport;
    devicesManager.healthFunction('', 'sportDetect', true, sportType).catch(ignoreFailure);
  }

  /** A watch that doesn't take it is no longer part of the workout. */
  private async tell(command: string): Promise<void> {
    if (!this.exercise.state.isSportLink) return;
    const answer = await this.send(command, this.mac);
    // Any answer that isn't empty will do here, unlike at the start.
    if (answer) return;
    this.stopWaiting?.();
    this.exercise.setState({ isSportLink: false });
  }

  private get sportKey(): string {
    return this.exercise.params.selectSport.key;
  }

  /**
   * A failed call gives undefined, so callers treat it like a missing answer and needn't catch
   * anything.
   */
  private async send(command: string, mac: string): Promise<string | undefined> {
    const answer = await Iot.devicesManager
      .checkSportLinkage(this.sportKey, command, mac)
      .catch(() => undefined);
    this.exercise.log(`the watch answers ${answer} to ${command}`);
    return answer;
  }

  private onWatch({ sportLinkData, sportStatus, ...figures }: SportLinkDataEvent): void {
    if (sportLinkData === 'data') this.onFigures(figures);
    else if (sportLinkData === 'status' && sportStatus) this.onButton(sportStatus);
  }

  /**
   * Every status other than pause and end resumes the workout.
   */
  private onButton(status: string): void {
    if (status === 'pause') this.orders.pause();
    else if (status === 'end') this.orders.end();
    else this.orders.resume();
  }

  private onFigures({ heartValue = '', calorie = '', sportValue = '' }: Partial<SportLinkDataEvent>): void {
    const { exercise } = this;
    if (!exercise.state.isSportLink || isOver(exercise.state.course)) return;
    const texts = [heartValue, calorie, ...[0, 1, 2].map((field) => fieldOf(sportValue, field))];
    // One missing or malformed text discards the whole report. `parseInt` alone would read "1g" as
    // 1.
    if (texts.some((text) => !text || !isHexadecimal(text))) return;
    const [heart = 0, calory = 0, first = 0, metres = 0, third = 0] = texts.map((text) =>
      Number.parseInt(text, 16),
    );
    const { movement } = exercise.sport;
    // On a ride the first field is the speed and no steps are counted. Otherwise it holds the
    // steps, and the third field the speed. The metres are in the second either way: "000003e8" is
    // 1000, so 1 km.
    const [totalSteps, speed] = movement === 'ride' ? [0, first] : [first, third];
    const distanceKm = metres / 1000;
    if (heart > 0) this.heartRates.push(heart);
    const measurement = { calory, totalSteps, distanceKm, speed: watchSpeedText(speed, movement === 'walk') };
    this.measurements.takeFromWatch(measurement, heart);
    const summary = { distanceKm: String(distanceKm), calorie: String(calory), totalSportTime: '' };
    Iot.devicesManager.syncSportDataToNotify(summary, this.mac).catch(ignoreFailure);
  }

  private onConnection({ category, event }: ConnectPresenceEvent): void {
    if (category !== 'deviceConnectState' || !this.exercise.state.isSportLink) return;
    if (!isSameWatch(event.mac ?? '', this.mac)) return;
    if (event.deviceState === ConnectState.connected) {
      this.stopWaiting?.();
      // Cleared so that the next disconnect can start a new timer.
      this.stopWaiting = undefined;
    } else if (event.deviceState === ConnectState.disConnect) {
      // A repeated disconnect keeps the running timer, so the absence counts from the first one.
      this.stopWaiting ??= this.exercise.runAfter(LONGEST_ABSENCE, () => this.orders.giveUp());
    }
  }
}

/**
 * Field 1 is characters 8 to 15. A text shorter than 24 characters gives an empty field, which
 * makes `onFigures` drop the report.
 */
const fieldOf = (text: string, field: number) =>
  text.length < FIELD_LENGTH * 3 ? '' : text.slice(field * FIELD_LENGTH, (field + 1) * FIELD_LENGTH);
