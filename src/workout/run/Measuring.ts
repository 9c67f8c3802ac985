import { ask } from '../../cloud/ask';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { EventPayloads, LocationEvent } from '../../platform/eventPayloads';
import { decipher } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { Announcements } from './Announcements';
import type { ExerciseCore } from './ExerciseCore';
import type { ExerciseState } from './exerciseState';
import {
  type Body,
  durationText,
  paceOf,
  paceText,
  rideToCalories,
  speedText,
  stepsToCalories,
  stepsToKm,
  stride,
  UNKNOWN_BODY,
} from './figures';
import { type Fix, readFix } from './location';
import { Track } from './Track';

/** Anything shorter is the receiver's trembling. */
const SHORTEST_KM = 0.01;

const ignoreFailure = () => {};
const currentMac = () => ConnectDevicePresence.getInstance().currentMac;

/** 0 for what is no number, and for what can't be one of a body. */
const measure = (text: string | undefined) => Math.max(0, Number.parseFloat(text ?? '') || 0);

/** Makes the way and the figures of a workout out of the phone's positions and steps. */
export class Measuring {
  readonly track = new Track();
  private body: Body = UNKNOWN_BODY;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly announcements: Announcements,
  ) {}

  listen(): void {
    if (phone.kind === 'android') this.exercise.listen('LocationEvent', (event) => this.onLocation(event));
    else this.exercise.listen('PhoneEvent', (event) => this.onSteps(event));
  }

  /** Until it has been read, calories and steps are those of an average body. */
  async readBody(): Promise<void> {
    const userId = String(this.exercise.params.loginInfo.userVO.userId);
    const profile = await ask(new VmWatchFetchAccess()._onQueryUserInfoData, { userId }).catch(
      () => undefined,
    );
    if (!profile) return;
    const [height, weight] = await Promise.all([decipher(profile.height), decipher(profile.weight)]);
    this.body = { gender: Number(profile.gender), height: measure(height), weight: measure(weight) };
  }

  /** Shows where the workout will begin. */
  async findStart(): Promise<void> {
    const fix = readFix(await this.askPosition(), this.exercise.state.gpsSignal);
    if (fix && !this.exercise.state.startPoint) this.exercise.setState({ startPoint: fix.point });
  }

  /** On iOS, nobody tells the position unasked. */
  async askForNextPosition(): Promise<void> {
    const { exercise } = this;
    const fix = readFix(await this.askPosition(), exercise.state.gpsSignal);
    if (!fix || !exercise.isRunning) return;
    this.tellWatch(fix);
    const isFirst = !exercise.state.startPoint;
    const way = fix.isAccepted || isFirst ? this.wayWith(fix) : {};
    exercise.setState({ gpsSignal: fix.gpsSignal, ...way });
    if (!exercise.state.isSportLink) this.show(this.figuresOnIos());
  }

  private askPosition(): Promise<string | null> {
    return Iot.appManager.getCurrentLocation(false).catch(() => null);
  }

  private onLocation({ location, sportTimes, steps }: LocationEvent): void {
    const { exercise } = this;
    if (sportTimes === undefined || !exercise.isRunning) return;
    const fix = readFix(location, exercise.state.gpsSignal);
    if (!fix) return;
    if (fix.isAccepted) this.tellWatch(fix);
    exercise.setState({ gpsSignal: fix.gpsSignal, ...(fix.isAccepted && this.wayWith(fix)) });
    const summary = { distanceKm: '', calorie: '', totalSportTime: durationText(exercise.seconds) };
    Iot.devicesManager.syncSportDataToNotify(summary, currentMac()).catch(ignoreFailure);
    if (exercise.state.isSportLink) return;
    const counted = Number(steps);
    this.show(this.figuresOnAndroid(Number.isFinite(counted) ? counted : exercise.state.totalSteps, fix));
  }

  private onSteps({ type, steps, distance }: EventPayloads['PhoneEvent']): void {
    const { isRunning, state, sport } = this.exercise;
    if (!isRunning || state.isSportLink || type !== 'sport_step' || sport.movement === 'ride') return;
    if (!Number.isFinite(steps) || !Number.isFinite(distance)) return;
    const totalSteps = Number(steps);
    this.show({
      totalSteps,
      distanceKm: Number(distance) / 1000,
      calory: stepsToCalories(totalSteps, this.body),
    });
  }

  private tellWatch({ point }: Fix): void {
    Iot.devicesManager.startSendGpsToDevice(point, currentMac()).catch(ignoreFailure);
  }

  private wayWith({ point }: Fix): Partial<ExerciseState> {
    this.track.add(point);
    const motionPointList = this.track.points;
    return { motionPointList, startPoint: motionPointList[0] };
  }

  private figuresOnAndroid(totalSteps: number, { isAccepted }: Fix): Partial<ExerciseState> {
    const { movement } = this.exercise.sport;
    if (movement === 'climb') {
      const distanceKm = Number(stepsToKm(totalSteps, this.body).toFixed(2));
      return {
        totalSteps,
        distanceKm,
        calory: stepsToCalories(totalSteps, this.body),
        ...this.speed(distanceKm),
      };
    }
    const length = this.length(totalSteps);
    const distanceKm = isAccepted && length < SHORTEST_KM ? 0 : length;
    if (movement === 'ride') return { totalSteps, ...this.ride(distanceKm) };
    return {
      totalSteps,
      distanceKm,
      calory: stepsToCalories(totalSteps, this.body),
      ...this.speed(distanceKm),
    };
  }

  private figuresOnIos(): Partial<ExerciseState> {
    const { sport, state } = this.exercise;
    return sport.movement === 'ride' ? this.ride(this.length(0)) : this.speed(state.distanceKm);
  }

  private ride(distanceKm: number): Partial<ExerciseState> {
    return { distanceKm, calory: rideToCalories(distanceKm, this.body), ...this.speed(distanceKm) };
  }

  private speed(distanceKm: number): Partial<ExerciseState> {
    const { sport, seconds } = this.exercise;
    if (sport.movement === 'walk') return { speed: paceText(paceOf(distanceKm, seconds)) };
    return { speed: speedText(distanceKm, seconds) };
  }

  /** Kilometres of the way; of the steps as long as there is none. */
  private length(steps: number): number {
    return (this.track.metres || (steps * stride(this.body)) / 100) / 1000;
  }

  private show(figures: Partial<ExerciseState>): void {
    this.exercise.setState(figures);
    this.announcements.distance(this.exercise.state.distanceKm);
  }
}
