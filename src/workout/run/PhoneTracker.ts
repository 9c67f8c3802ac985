import { callCloud } from '../../cloud/callCloud';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { EventPayloads, LocationEvent } from '../../platform/eventPayloads';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type GpsFix, POSITION_TIMEOUT_MS, parseGpsFix, reduceSignal } from './gpsFix';
import type { MeasurementMerger } from './MeasurementMerger';
import type { WorkoutModel } from './WorkoutModel';
import { WorkoutRoute } from './WorkoutRoute';
import type { WorkoutState } from './workoutState';
import {
  type BodyMeasurements,
  cyclingKmToCalories,
  formatAverageSpeed,
  formatDuration,
  kmToSteps,
  stepsToCalories,
  stepsToKm,
  UNKNOWN_BODY,
} from './workoutValues';

/** Anything shorter is the receiver's trembling. */
const MIN_DISTANCE_KM = 0.01;

const ignoreFailure = () => {};
const getCurrentMac = () => ConnectDevicePresence.getInstance().currentMac;

/** 0 for what is no number, and for what can't be one of a body. */
const parseBodyValue = (text: string | undefined) => Math.max(0, Number.parseFloat(text ?? '') || 0);

const parseBody = ({ gender, height, weight }: Partial<UserProfile>): BodyMeasurements => ({
  gender: Number(gender),
  height: parseBodyValue(height),
  weight: parseBodyValue(weight),
});

/** Makes the way and the figures of a workout out of the phone's positions and steps. */
export class PhoneTracker {
  readonly route = new WorkoutRoute((steps) => stepsToKm(steps, this.body) * 1000);
  private body: BodyMeasurements = UNKNOWN_BODY;
  private stepCount = 0;
  /** The way of an iPhone's steps; none where it can't count them. */
  private stepDistanceKm: number | undefined;
  /** Milliseconds of movement up to the last position. */
  private lastFixMs = 0;
  /** Positions that were asked for, and the newest one of them that has come. */
  private lastRequestNumber = 0;
  private lastResponseNumber = 0;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly measurementMerger: MeasurementMerger,
  ) {}

  addListeners(): void {
    if (phone.os === 'android') this.workoutModel.listen('LocationEvent', (event) => this.onLocation(event));
    else this.workoutModel.listen('PhoneEvent', (event) => this.onSteps(event));
  }

  /** Until it is known, calories and steps are those of an average body. */
  async loadBody(): Promise<void> {
    const cachedBody = parseBody(ConnectDevicePresence.getInstance().userInfo ?? {});
    if (cachedBody.height > 0 && cachedBody.weight > 0) {
      this.body = cachedBody;
      return;
    }
    const userId = String(this.workoutModel.params.loginInfo.userVO.userId);
    const profile = await callCloud(new VmWatchFetchAccess()._onQueryUserInfoData, { userId }).catch(
      () => undefined,
    );
    if (!profile) return;
    const [height, weight] = await Promise.all([decryptValue(profile.height), decryptValue(profile.weight)]);
    this.body = parseBody({ gender: profile.gender, height, weight });
  }

  /** Shows where the workout will begin. */
  async findStartPoint(): Promise<void> {
    const gpsFix = parseGpsFix(await this.requestPosition(), this.workoutModel.state.gpsSignal);
    if (gpsFix && !this.workoutModel.state.startPoint)
      this.workoutModel.setState({ startPoint: gpsFix.point });
  }

  /** On iOS, nobody tells the position unasked. */
  async requestNextPosition(): Promise<void> {
    const { workoutModel } = this;
    const requestNumber = ++this.lastRequestNumber;
    const location = await this.requestPosition();
    if (requestNumber < this.lastResponseNumber || !workoutModel.isRunning) return;
    this.lastResponseNumber = requestNumber;
    const gpsFix = this.processLocation(location);
    if (gpsFix) this.sendPositionToWatch(gpsFix);
    if (gpsFix && (gpsFix.isAccepted || !workoutModel.state.startPoint))
      workoutModel.setState(this.addToRoute(gpsFix));
    this.updateMeasurement(false);
  }

  private requestPosition(): Promise<string | null> {
    return Iot.appManager.getCurrentLocation(false).catch(() => null);
  }

  private onLocation({ location, sportTimes, steps }: LocationEvent): void {
    const { workoutModel } = this;
    if (sportTimes === undefined || !workoutModel.isRunning) return;
    const parsedSteps = Number.parseFloat(String(steps));
    if (Number.isFinite(parsedSteps)) this.stepCount = parsedSteps;
    const gpsFix = this.processLocation(location);
    if (gpsFix?.isAccepted) {
      this.sendPositionToWatch(gpsFix);
      workoutModel.setState(this.addToRoute(gpsFix));
    }
    const notificationData = {
      distanceKm: '',
      calorie: '',
      totalSportTime: formatDuration(workoutModel.activeSeconds),
    };
    Iot.devicesManager.syncSportDataToNotify(notificationData, getCurrentMac()).catch(ignoreFailure);
    this.updateMeasurement(gpsFix?.isAccepted ?? false);
  }

  private onSteps({ type, steps, distance }: EventPayloads['PhoneEvent']): void {
    const { isRunning, sport } = this.workoutModel;
    if (!isRunning || type !== 'sport_step' || sport.movement === 'ride') return;
    if (!Number.isFinite(steps) || !Number.isFinite(distance)) return;
    this.stepCount = Number(steps);
    this.stepDistanceKm = Number(distance) / 1000 || stepsToKm(this.stepCount, this.body);
    this.updateMeasurement(false);
  }

  /** Where the position is lost, the signal bars say so. */
  private processLocation(location: string | null | undefined): GpsFix | undefined {
    const { workoutModel } = this;
    const { gpsSignal } = workoutModel.state;
    const gpsFix = parseGpsFix(location, gpsSignal);
    if (gpsFix) this.lastFixMs = workoutModel.activeMs;
    // Not every second has a new position. A text that is none comes from a phone that has lost it.
    const isPositionLost = location || workoutModel.activeMs - this.lastFixMs > POSITION_TIMEOUT_MS;
    if (gpsFix || isPositionLost)
      workoutModel.setState({ gpsSignal: gpsFix?.gpsSignal ?? reduceSignal(gpsSignal) });
    return gpsFix;
  }

  private sendPositionToWatch({ point }: GpsFix): void {
    Iot.devicesManager.startSendGpsToDevice(point, getCurrentMac()).catch(ignoreFailure);
  }

  private addToRoute({ point }: GpsFix): Partial<WorkoutState> {
    this.route.add(point, this.currentProgress);
    const motionPointList = this.route.points;
    return { motionPointList, startPoint: motionPointList[0] };
  }

  private get currentProgress() {
    return { steps: this.stepCount, activeMs: this.workoutModel.activeMs };
  }

  private updateMeasurement(hasNewPoint: boolean): void {
    const { movement } = this.workoutModel.sport;
    const measuredKm = phone.os === 'ios' ? this.getIosDistanceKm() : this.getAndroidDistanceKm();
    const distanceKm = hasNewPoint && movement !== 'climb' && measuredKm < MIN_DISTANCE_KM ? 0 : measuredKm;
    this.measurementMerger.updateFromPhone({
      distanceKm,
      totalSteps: this.stepCount,
      calory: this.getCalories(distanceKm),
      speed: formatAverageSpeed(movement, distanceKm, this.workoutModel.activeSeconds),
    });
  }

  /** In kilometres. Only where there are no steps to be had the positions count: they tremble on a table, too. */
  private getIosDistanceKm(): number {
    return this.stepDistanceKm ?? this.route.getMetresAt(this.currentProgress) / 1000;
  }

  /** A climb is measured by its steps. */
  private getAndroidDistanceKm(): number {
    const { route, stepCount, body } = this;
    if (this.workoutModel.sport.movement === 'climb' && stepCount > 0) {
      return Number(stepsToKm(stepCount, body).toFixed(2));
    }
    return route.getMetresAt(this.currentProgress) / 1000;
  }

  private getCalories(distanceKm: number): number {
    const { body, stepCount } = this;
    if (this.workoutModel.sport.movement === 'ride') return cyclingKmToCalories(distanceKm, body);
    return stepsToCalories(stepCount || kmToSteps(distanceKm, body), body);
  }
}
