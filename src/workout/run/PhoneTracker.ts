import { callCloud } from '../../cloud/callCloud';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { EventPayloads, LocationEvent } from '../../platform/eventPayloads';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type GpsFix, INITIAL_GPS_FIX, parseGpsFix } from './gpsFix';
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
  private gpsFix = INITIAL_GPS_FIX;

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
    const { point } = parseGpsFix(await this.requestLocation());
    this.showStartPoint(point);
  }

  // Android: positions and steps arrive in the same event.

  private onLocationEvent({ location, sportTimes, steps }: LocationEvent): void {
    const { workoutModel } = this;
    if (sportTimes === undefined || !workoutModel.isRunning) return;
    const parsedSteps = Number.parseFloat(String(steps));
    if (Number.isFinite(parsedSteps)) this.stepCount = parsedSteps;
    const gpsFix = this.updateGpsFix(location);
    if (gpsFix.isAccepted) this.sendPositionToWatch(gpsFix);
    this.addPosition(gpsFix);
    const totalSportTime = formatDuration(workoutModel.activeSeconds);
    const notificationData = { distanceKm: '', calorie: '', totalSportTime };
    Iot.devicesManager.syncSportDataToNotify(notificationData, getCurrentMac()).catch(ignoreFailure);
    this.updateMeasurement(this.getAndroidDistanceKm(gpsFix.isAccepted));
  }

  /** Climbs are measured by steps, everything else by positions. */
  private getAndroidDistanceKm(hasNewPoint: boolean): number {
    const { stepCount, routeKm } = this;
    if (this.workoutModel.sport.movement === 'climb') {
      return stepCount > 0 ? Number(stepsToKm(stepCount, this.bodyMeasurements).toFixed(2)) : routeKm;
    }
    // Inaccurate positions alone can cause such a short distance.
    return hasNewPoint && routeKm < MIN_DISTANCE_KM ? 0 : routeKm;
  }

  // iPhones: steps arrive as events, but the app has to request each position.

  async requestNextPosition(): Promise<void> {
    const location = await this.requestLocation();
    if (!this.workoutModel.isRunning) return;
    const gpsFix = this.updateGpsFix(location);
    this.sendPositionToWatch(gpsFix);
    this.addPosition(gpsFix);
    // Positions count only if there are no steps, because they change slightly even if the phone is lying on a table.
    this.updateMeasurement(this.stepDistanceKm ?? this.routeKm);
  }

  private onStepEvent({ type, steps, distance }: EventPayloads['PhoneEvent']): void {
    const { isRunning, sport } = this.workoutModel;
    if (!isRunning || type !== 'sport_step' || sport.movement === 'ride') return;
    if (!Number.isFinite(steps) || !Number.isFinite(distance)) return;
    this.stepCount = Number(steps);
    this.stepDistanceKm = Number(distance) / 1000 || stepsToKm(this.stepCount, this.bodyMeasurements);
    this.updateMeasurement(this.stepDistanceKm);
  }

  // All phones

  private requestLocation(): Promise<string | null> {
    return Iot.appManager.getCurrentLocation(false).catch(() => null);
  }

  /** Reads the phone's position and shows how good the signal is. */
  private updateGpsFix(location: string | null | undefined): GpsFix {
    this.gpsFix = parseGpsFix(location, this.gpsFix, this.workoutModel.activeMs);
    this.workoutModel.setState({ gpsSignal: this.gpsFix.gpsSignal });
    return this.gpsFix;
  }

  private sendPositionToWatch({ point }: GpsFix): void {
    if (point) Iot.devicesManager.startSendGpsToDevice(point, getCurrentMac()).catch(ignoreFailure);
  }

  /** Adds a position to the route if it's accurate enough. */
  private addPosition({ point, isAccepted }: GpsFix): void {
    if (point && isAccepted) {
      this.route.add(point, this.currentProgress);
      const motionPointList = this.route.points;
      this.workoutModel.setState({ motionPointList, startPoint: motionPointList[0] });
    } else {
      this.showStartPoint(point);
    }
  }

  /** Shows a position on the map that doesn't belong to the route, until there is a better one. */
  private showStartPoint(startPoint: MotionPoint | undefined): void {
    if (!this.workoutModel.state.startPoint) this.workoutModel.setState({ startPoint });
  }

  private get currentProgress() {
    const { activeMs, state } = this.workoutModel;
    return { steps: this.stepCount, activeMs, pausedMs: state.status.pausedMs };
  }

  private get routeKm(): number {
    return this.route.getMetresAt(this.currentProgress) / 1000;
  }

  private updateMeasurement(distanceKm: number): void {
    const { bodyMeasurements, stepCount } = this;
    const calory =
      this.workoutModel.sport.movement === 'ride'
        ? cyclingKmToCalories(distanceKm, bodyMeasurements)
        : stepsToCalories(stepCount || kmToSteps(distanceKm, bodyMeasurements), bodyMeasurements);
    this.measurementMerger.updateFromPhone({ distanceKm, totalSteps: stepCount, calory });
  }
}
