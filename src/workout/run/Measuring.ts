import { callCloud } from '../../cloud/callCloud';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { EventPayloads, LocationEvent } from '../../platform/eventPayloads';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { ExerciseCore } from './ExerciseCore';
import type { ExerciseState } from './exerciseState';
import {
  averageSpeed,
  type Body,
  durationText,
  kmToSteps,
  rideToCalories,
  stepsToCalories,
  stepsToKm,
  UNKNOWN_BODY,
} from './figures';
import { type Fix, POSITION_LOST_MS, readFix, weakerSignal } from './location';
import type { Measurements } from './Measurements';
import { Track } from './Track';

/** Anything shorter is the receiver's trembling. */
const SHORTEST_KM = 0.01;

const ignoreFailure = () => {};
const currentMac = () => ConnectDevicePresence.getInstance().currentMac;

/** 0 for what is no number, and for what can't be one of a body. */
const measure = (text: string | undefined) => Math.max(0, Number.parseFloat(text ?? '') || 0);

const bodyOf = ({ gender, height, weight }: Partial<UserProfile>): Body => ({
  gender: Number(gender),
  height: measure(height),
  weight: measure(weight),
});

/** Makes the way and the figures of a workout out of the phone's positions and steps. */
export class Measuring {
  readonly track = new Track((steps) => stepsToKm(steps, this.body) * 1000);
  private body: Body = UNKNOWN_BODY;
  private steps = 0;
  /** The way of an iPhone's steps; none where it can't count them. */
  private steppedKm: number | undefined;
  /** Milliseconds of movement up to the last position. */
  private foundAfter = 0;
  /** Positions that were asked for, and the newest one of them that has come. */
  private asked = 0;
  private answered = 0;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly measurements: Measurements,
  ) {}

  listen(): void {
    if (phone.kind === 'android') this.exercise.listen('LocationEvent', (event) => this.onLocation(event));
    else this.exercise.listen('PhoneEvent', (event) => this.onSteps(event));
  }

  /** Until it is known, calories and steps are those of an average body. */
  async readBody(): Promise<void> {
    const known = bodyOf(ConnectDevicePresence.getInstance().userInfo ?? {});
    if (known.height > 0 && known.weight > 0) {
      this.body = known;
      return;
    }
    const userId = String(this.exercise.params.loginInfo.userVO.userId);
    const profile = await callCloud(new VmWatchFetchAccess()._onQueryUserInfoData, { userId }).catch(
      () => undefined,
    );
    if (!profile) return;
    const [height, weight] = await Promise.all([decryptValue(profile.height), decryptValue(profile.weight)]);
    this.body = bodyOf({ gender: profile.gender, height, weight });
  }

  /** Shows where the workout will begin. */
  async findStart(): Promise<void> {
    const fix = readFix(await this.askPosition(), this.exercise.state.gpsSignal);
    if (fix && !this.exercise.state.startPoint) this.exercise.setState({ startPoint: fix.point });
  }

  /** On iOS, nobody tells the position unasked. */
  async askForNextPosition(): Promise<void> {
    const { exercise } = this;
    const turn = ++this.asked;
    const location = await this.askPosition();
    if (turn < this.answered || !exercise.isRunning) return;
    this.answered = turn;
    const fix = this.takeFix(location);
    if (fix) this.tellWatch(fix);
    if (fix && (fix.isAccepted || !exercise.state.startPoint)) exercise.setState(this.wayWith(fix));
    this.tellFigures(false);
  }

  private askPosition(): Promise<string | null> {
    return Iot.appManager.getCurrentLocation(false).catch(() => null);
  }

  private onLocation({ location, sportTimes, steps }: LocationEvent): void {
    const { exercise } = this;
    if (sportTimes === undefined || !exercise.isRunning) return;
    const counted = Number.parseFloat(String(steps));
    if (Number.isFinite(counted)) this.steps = counted;
    const fix = this.takeFix(location);
    if (fix?.isAccepted) {
      this.tellWatch(fix);
      exercise.setState(this.wayWith(fix));
    }
    const summary = { distanceKm: '', calorie: '', totalSportTime: durationText(exercise.seconds) };
    Iot.devicesManager.syncSportDataToNotify(summary, currentMac()).catch(ignoreFailure);
    this.tellFigures(fix?.isAccepted ?? false);
  }

  private onSteps({ type, steps, distance }: EventPayloads['PhoneEvent']): void {
    const { isRunning, sport } = this.exercise;
    if (!isRunning || type !== 'sport_step' || sport.movement === 'ride') return;
    if (!Number.isFinite(steps) || !Number.isFinite(distance)) return;
    this.steps = Number(steps);
    this.steppedKm = Number(distance) / 1000 || stepsToKm(this.steps, this.body);
    this.tellFigures(false);
  }

  /** Where the position is lost, the signal bars say so. */
  private takeFix(location: string | null | undefined): Fix | undefined {
    const { exercise } = this;
    const { gpsSignal } = exercise.state;
    const fix = readFix(location, gpsSignal);
    if (fix) this.foundAfter = exercise.activeMs;
    // Not every second has a new position. A text that is none comes from a phone that has lost it.
    const isLost = location || exercise.activeMs - this.foundAfter > POSITION_LOST_MS;
    if (fix || isLost) exercise.setState({ gpsSignal: fix?.gpsSignal ?? weakerSignal(gpsSignal) });
    return fix;
  }

  private tellWatch({ point }: Fix): void {
    Iot.devicesManager.startSendGpsToDevice(point, currentMac()).catch(ignoreFailure);
  }

  private wayWith({ point }: Fix): Partial<ExerciseState> {
    this.track.add(point, this.counted);
    const motionPointList = this.track.points;
    return { motionPointList, startPoint: motionPointList[0] };
  }

  private get counted() {
    return { steps: this.steps, activeMs: this.exercise.activeMs };
  }

  private tellFigures(isNewPoint: boolean): void {
    const { movement } = this.exercise.sport;
    const way = phone.kind === 'ios' ? this.wayOnIos() : this.wayOnAndroid();
    const distanceKm = isNewPoint && movement !== 'climb' && way < SHORTEST_KM ? 0 : way;
    this.measurements.takeFromPhone({
      distanceKm,
      totalSteps: this.steps,
      calory: this.calories(distanceKm),
      speed: averageSpeed(movement, distanceKm, this.exercise.seconds),
    });
  }

  /** In kilometres. Only where there are no steps to be had the positions count: they tremble on a table, too. */
  private wayOnIos(): number {
    return this.steppedKm ?? this.track.metresAt(this.counted) / 1000;
  }

  /** A climb is measured by its steps. */
  private wayOnAndroid(): number {
    const { track, steps, body } = this;
    if (this.exercise.sport.movement === 'climb' && steps > 0) {
      return Number(stepsToKm(steps, body).toFixed(2));
    }
    return track.metresAt(this.counted) / 1000;
  }

  private calories(distanceKm: number): number {
    const { body, steps } = this;
    if (this.exercise.sport.movement === 'ride') return rideToCalories(distanceKm, body);
    return stepsToCalories(steps || kmToSteps(distanceKm, body), body);
  }
}
