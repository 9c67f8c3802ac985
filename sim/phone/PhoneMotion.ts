import { DeviceEvents } from '../../src/device/enumerations';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import { getPositionAfter } from '../watch/route';
import { getSportByCode, SPORT_PROFILES, type WatchSport } from '../watch/sports';
import type { Simulation } from './Simulation';
import { GPS_SIGNALS } from './state';

const TICK_MS = 1000;
const SPEED_AT_REST = -1;
const LOCATION_PERMISSIONS: readonly PhonePermission[] = [
  'ACCESS_FINE_LOCATION',
  'ACCESS_COARSE_LOCATION',
  'LOCATION_WHEN_IN_USE',
  'LOCATION_ALWAYS',
];

/** Simulates the phone's location and its step counter. */
export class PhoneMotion {
  private sport: WatchSport = 'outdoor_running';
  private isMoving = false;
  private distanceMetres = 0;
  private steps = 0;
  private runId = 0;
  /** Speed that the real device measures, in metres per second. */
  private deviceSpeed = 0;

  constructor(private readonly simulation: Simulation) {}

  /** Sets the sport of the next workout. */
  setSport(sportCode: number): void {
    this.sport = getSportByCode(sportCode);
    this.reset();
  }

  reset(): void {
    this.distanceMetres = 0;
    this.steps = 0;
  }

  /** Starts to move, and calls `onTick` every second. */
  start(onTick: () => void): void {
    this.isMoving = true;
    this.runId++;
    this.scheduleTick(this.runId, onTick);
  }

  stop(): void {
    this.isMoving = false;
    this.runId++;
  }

  /**
   * Emits the event of Android's workout service. The app uses it as the clock of the workout, even without a GPS
   * position.
   */
  async emitLocation(elapsedSeconds: number): Promise<void> {
    const location = await this.requestPositionJson();
    const event = { sportTimes: elapsedSeconds, steps: Math.round(this.steps) };
    this.simulation.environment.emit(DeviceEvents.location_event, location ? { ...event, location } : event);
  }

  emitSteps(): void {
    const { emit } = this.simulation.environment;
    emit(DeviceEvents.phone_event, {
      type: 'sport_step',
      steps: Math.round(this.steps),
      distance: Math.round(this.distanceMetres),
    });
  }

  /**
   * Returns the phone's position as a JSON string, or null if there is none. If the position comes from this device,
   * its speed is stored, too.
   */
  async requestPositionJson(): Promise<string | null> {
    const { phoneState, environment } = this.simulation;
    const { journey, isPositioningOn, permissions, signal } = phoneState.value;
    // The panel exists only in a browser. On a real phone, the system checks the permissions itself.
    const hasLocationPermission =
      !environment.hasPanel || permissions.some((permission) => LOCATION_PERMISSIONS.includes(permission));
    if (!isPositioningOn || !hasLocationPermission || journey === 'without a fix') return null;
    const devicePosition =
      journey === 'with this machine' ? await environment.getDevicePosition() : undefined;
    this.deviceSpeed = Math.max(0, devicePosition?.speed ?? 0);
    const position = journey === 'with this machine' ? devicePosition : getPositionAfter(this.distanceMetres);
    if (!position) return null;
    const { accuracy, level } = GPS_SIGNALS[signal];
    return JSON.stringify({
      mLatitude: position.latitude,
      mLongitude: position.longitude,
      timeStamp: environment.clock.now(),
      mAccuracy: accuracy,
      gpsLevel: level,
      speed: this.isMoving ? this.metresPerSecond : SPEED_AT_REST,
      verticalAccuracy: accuracy,
      horizontalAccuracy: accuracy,
    });
  }

  private get metresPerSecond(): number {
    switch (this.simulation.phoneState.value.journey) {
      case 'as the workout':
      case 'without a fix':
        return SPORT_PROFILES[this.sport].speed;
      case 'with this machine':
        return this.deviceSpeed;
      default:
        return 0;
    }
  }

  private scheduleTick(runId: number, onTick: () => void): void {
    this.simulation.environment.clock.setTimeout(() => {
      if (runId !== this.runId) return;
      if (this.metresPerSecond > 0) {
        this.distanceMetres += this.metresPerSecond;
        this.steps += SPORT_PROFILES[this.sport].stepsPerMinute / 60;
      }
      onTick();
      this.scheduleTick(runId, onTick);
    }, TICK_MS);
  }
}
