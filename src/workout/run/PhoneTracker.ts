import { callCloud } from '../../cloud/callCloud';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { EventPayloads, LocationEvent } from '../../platform/eventPayloads';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type GpsFix, POSITION_TIMEOUT_MS, parseGpsFix, reduceGpsSignal } from './gpsFix';
import type { MeasurementMerger } from './MeasurementMerger';
import type { WorkoutModel } from './WorkoutModel';
import { type MotionPoint, WorkoutRoute } from './WorkoutRoute';
import {
  type BodyMeasurements,
  cyclingKmToCalories,
  formatDuration,
  kmToSteps,
  MIN_DISTANCE_KM,
  stepsToCalories,
  stepsToKm,
  UNKNOWN_BODY_MEASUREMENTS,
} from './workoutCalculations';

const ignoreFailure = () => {};
const getCurrentMac = () => ConnectDevicePresence.getInstance().currentMac;

/** Returns 0 for invalid or negative values. */
const parsePositiveNumber = (text: string | undefined) => Math.max(0, Number.parseFloat(text ?? '') || 0);

const parseBodyMeasurements = ({ gender, height, weight }: Partial<UserProfile>): BodyMeasurements => ({
  gender: Number(gender),
  height: parsePositiveNumber(height),
  weight: parsePositiveNumber(weight),
});

/** Calculates the distance and the other values of a workout from the phone's positions and steps. */
export class PhoneTracker {
  readonly route = new WorkoutRoute((steps) => stepsToKm(steps, this.bodyMeasurements) * 1000);
  private bodyMeasurements: BodyMeasurements = UNKNOWN_BODY_MEASUREMENTS;
  private stepCount = 0;
  /** Distance that an iPhone has calculated from steps. Undefined if it can't count steps. */
  private stepDistanceKm: number | undefined;
  /** Duration of the workout at the last position, in milliseconds without pauses. */
  private lastFixMs = 0;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly measurementMerger: MeasurementMerger,
  ) {}

  addListeners(): void {
    if (phone.os === 'android')
      this.workoutModel.listen('LocationEvent', (event) => this.onLocationEvent(event));
    else this.workoutModel.listen('PhoneEvent', (event) => this.onStepEvent(event));
  }

  /** Loads the user's height and weight. Until then, calories and steps are calculated with default values. */
  async loadBodyMeasurements(): Promise<void> {
    const cachedMeasurements = parseBodyMeasurements(ConnectDevicePresence.getInstance().userInfo ?? {});
    if (cachedMeasurements.height > 0 && cachedMeasurements.weight > 0) {
      this.bodyMeasurements = cachedMeasurements;
      return;
    }
    const userId = String(this.workoutModel.params.loginInfo.userVO.userId);
    const profile = await callCloud(new VmWatchFetchAccess()._onQueryUserInfoData, { userId }).catch(
      () => undefined,
    );
    if (!profile) return;
    const [height, weight] = await Promise.all([decryptValue(profile.height), decryptValue(profile.weight)]);
    this.bodyMeasurements = parseBodyMeasurements({ gender: profile.gender, height, weight });
  }

  /** Shows the position where the workout will start. */
  async findStartPoint(): Promise<void> {
    const gpsFix = parseGpsFix(await this.requestPosition(), this.workoutModel.state.gpsSignal);
    if (gpsFix?.point) this.showStartPoint(gpsFix.point);
  }

  /** Requests the current position on iOS, because iPhones don't report it by themselves. */
  async requestNextPosition(): Promise<void> {
    const { workoutModel } = this;
    const location = await this.requestPosition();
    if (!workoutModel.isRunning) return;
    const { point, isAccepted } = this.processLocation(location) ?? {};
    if (point) {
      this.sendPositionToWatch(point);
      if (isAccepted) this.addToRoute(point);
      else this.showStartPoint(point);
    }
    this.updateMeasurement(false);
  }

  private requestPosition(): Promise<string | null> {
    return Iot.appManager.getCurrentLocation(false).catch(() => null);
  }

  private onLocationEvent({ location, sportTimes, steps }: LocationEvent): void {
    const { workoutModel } = this;
    if (sportTimes === undefined || !workoutModel.isRunning) return;
    const parsedSteps = Number.parseFloat(String(steps));
    if (Number.isFinite(parsedSteps)) this.stepCount = parsedSteps;
    const { point, isAccepted = false } = this.processLocation(location) ?? {};
    if (point && isAccepted) {
      this.sendPositionToWatch(point);
      this.addToRoute(point);
    } else if (point) {
      this.showStartPoint(point);
    }
    const notificationData = {
      distanceKm: '',
      calorie: '',
      totalSportTime: formatDuration(workoutModel.activeSeconds),
    };
    Iot.devicesManager.syncSportDataToNotify(notificationData, getCurrentMac()).catch(ignoreFailure);
    this.updateMeasurement(isAccepted);
  }

  private onStepEvent({ type, steps, distance }: EventPayloads['PhoneEvent']): void {
    const { isRunning, sport } = this.workoutModel;
    if (!isRunning || type !== 'sport_step' || sport.movement === 'ride') return;
    if (!Number.isFinite(steps) || !Number.isFinite(distance)) return;
    this.stepCount = Number(steps);
    this.stepDistanceKm = Number(distance) / 1000 || stepsToKm(this.stepCount, this.bodyMeasurements);
    this.updateMeasurement(false);
  }

  /** Reads a position and updates the signal bars. */
  private processLocation(location: string | null | undefined): GpsFix | undefined {
    const { workoutModel } = this;
    const { gpsSignal } = workoutModel.state;
    const gpsFix = parseGpsFix(location, gpsSignal);
    if (gpsFix) {
      this.lastFixMs = workoutModel.activeMs;
      workoutModel.setState({ gpsSignal: gpsFix.gpsSignal });
      return gpsFix;
    }
    // Phones don't have a new position every second. But if there is a text without a valid position, the phone has
    // lost its signal.
    const isPositionLost = location || workoutModel.activeMs - this.lastFixMs > POSITION_TIMEOUT_MS;
    if (isPositionLost) workoutModel.setState({ gpsSignal: reduceGpsSignal(gpsSignal) });
    return undefined;
  }

  private sendPositionToWatch(point: MotionPoint): void {
    Iot.devicesManager.startSendGpsToDevice(point, getCurrentMac()).catch(ignoreFailure);
  }

  private addToRoute(point: MotionPoint): void {
    this.route.add(point, this.currentProgress);
    const motionPointList = this.route.points;
    this.workoutModel.setState({ motionPointList, startPoint: motionPointList[0] });
  }

  /** Shows a position on the map that doesn't belong to the route, until there is a better one. */
  private showStartPoint(startPoint: MotionPoint): void {
    if (!this.workoutModel.state.startPoint) this.workoutModel.setState({ startPoint });
  }

  private get currentProgress() {
    const { activeMs, state } = this.workoutModel;
    return { steps: this.stepCount, activeMs, pausedMs: state.status.pausedMs };
  }

  private updateMeasurement(hasNewPoint: boolean): void {
    const { movement } = this.workoutModel.sport;
    const measuredKm = phone.os === 'ios' ? this.getIosDistanceKm() : this.getAndroidDistanceKm();
    const distanceKm = hasNewPoint && movement !== 'climb' && measuredKm < MIN_DISTANCE_KM ? 0 : measuredKm;
    this.measurementMerger.updateFromPhone({
      distanceKm,
      totalSteps: this.stepCount,
      calory: this.getCalories(distanceKm),
    });
  }

  /** Positions count only if there are no steps, because they change slightly even if the phone is lying on a table. */
  private getIosDistanceKm(): number {
    return this.stepDistanceKm ?? this.route.getMetresAt(this.currentProgress) / 1000;
  }

  /** Climbs are measured by steps, everything else by positions. */
  private getAndroidDistanceKm(): number {
    const { route, stepCount, bodyMeasurements } = this;
    if (this.workoutModel.sport.movement === 'climb' && stepCount > 0) {
      return Number(stepsToKm(stepCount, bodyMeasurements).toFixed(2));
    }
    return route.getMetresAt(this.currentProgress) / 1000;
  }

  private getCalories(distanceKm: number): number {
    const { bodyMeasurements, stepCount } = this;
    if (this.workoutModel.sport.movement === 'ride') return cyclingKmToCalories(distanceKm, bodyMeasurements);
    return stepsToCalories(stepCount || kmToSteps(distanceKm, bodyMeasurements), bodyMeasurements);
  }
}
