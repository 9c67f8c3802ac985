import { DeviceEvents } from '../../src/device/enumerations';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import { positionAfter } from '../watch/route';
import { EFFORTS, sportWithCode, type WatchSport } from '../watch/sports';
import type { Simulation } from './Simulation';
import { SIGNALS } from './state';

const TICK = 1000;
const AT_REST = -1;
const FOR_POSITION: readonly PhonePermission[] = [
  'ACCESS_FINE_LOCATION',
  'ACCESS_COARSE_LOCATION',
  'LOCATION_WHEN_IN_USE',
  'LOCATION_ALWAYS',
];

/** Where the phone is, and the steps that it counts. */
export class PhoneMotion {
  private sport: WatchSport = 'outdoor_running';
  private isMoving = false;
  private metres = 0;
  private steps = 0;
  private run = 0;
  /** As this machine's own positioning measures it. */
  private ownSpeed = 0;

  constructor(private readonly simulation: Simulation) {}

  /** A workout of that sport is about to begin. */
  prepare(sportCode: number): void {
    this.sport = sportWithCode(sportCode);
    this.reset();
  }

  reset(): void {
    this.metres = 0;
    this.steps = 0;
  }

  /** Moves on, and lets the app know every second. */
  start(tell: () => void): void {
    this.isMoving = true;
    this.run++;
    this.tick(this.run, tell);
  }

  stop(): void {
    this.isMoving = false;
    this.run++;
  }

  /** Android's workout service: its events are the clock of the workout, also without a fix. */
  async tellLocation(seconds: number): Promise<void> {
    const location = await this.fix();
    const event = { sportTimes: seconds, steps: Math.round(this.steps) };
    this.simulation.around.emit(DeviceEvents.location_event, location ? { ...event, location } : event);
  }

  tellSteps(): void {
    const { emit } = this.simulation.around;
    emit(DeviceEvents.phone_event, {
      type: 'sport_step',
      steps: Math.round(this.steps),
      distance: Math.round(this.metres),
    });
  }

  /** JSON text of the phone's position, null while there is none. */
  async fix(): Promise<string | null> {
    const { phone, around } = this.simulation;
    const { journey, isPositioningOn, permissions, signal } = phone.value;
    // A real phone asks its own system.
    const mayKnow = !around.hasPanel || permissions.some((permission) => FOR_POSITION.includes(permission));
    if (!isPositioningOn || !mayKnow || journey === 'without a fix') return null;
    const own = journey === 'with this machine' ? await around.position() : undefined;
    this.ownSpeed = Math.max(0, own?.speed ?? 0);
    const position = journey === 'with this machine' ? own : positionAfter(this.metres);
    if (!position) return null;
    const { accuracy, level } = SIGNALS[signal];
    return JSON.stringify({
      mLatitude: position.latitude,
      mLongitude: position.longitude,
      timeStamp: around.clock.now(),
      mAccuracy: accuracy,
      gpsLevel: level,
      speed: this.isMoving ? this.speed : AT_REST,
      verticalAccuracy: accuracy,
      horizontalAccuracy: accuracy,
    });
  }

  private get speed(): number {
    switch (this.simulation.phone.value.journey) {
      case 'as the workout':
      case 'without a fix':
        return EFFORTS[this.sport].speed;
      case 'with this machine':
        return this.ownSpeed;
      default:
        return 0;
    }
  }

  private tick(run: number, tell: () => void): void {
    this.simulation.around.clock.setTimeout(() => {
      if (run !== this.run) return;
      if (this.speed > 0) {
        this.metres += this.speed;
        this.steps += EFFORTS[this.sport].stepsPerMinute / 60;
      }
      tell();
      this.tick(run, tell);
    }, TICK);
  }
}
