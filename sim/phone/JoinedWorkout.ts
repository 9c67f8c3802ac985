import { DeviceEvents } from '../../src/device/enumerations';
import type { SportLinkDataEvent } from '../../src/platform/eventPayloads';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import {
  getSportByCode,
  getSportSpecificValues,
  getWorkoutMeasurements,
  type Workout,
} from '../watch/sports';
import type { Simulation } from './Simulation';

const TICK_MS = 1000;

/** The watch reports more steps and calories than the phone, so that you can see whose values the app shows. */
const WATCH_MEASUREMENT_FACTOR = 1.04;
const DISTANCE_INDEX = 1;

interface RunningWorkout {
  watch: SimulatedWatch;
  workout: Workout;
  isPaused: boolean;
  /** Always true on Android. On iOS, the app has to request the values first. */
  shouldSendMeasurements: boolean;
}

/** A workout on the phone that a watch has joined. The watch sends its values while it is connected. */
export class JoinedWorkout {
  private runningWorkout: RunningWorkout | undefined;

  constructor(private readonly simulation: Simulation) {}

  hasJoined(watch: SimulatedWatch): boolean {
    return this.runningWorkout?.watch === watch;
  }

  start(watch: SimulatedWatch, sportCode: number): void {
    const shouldSendMeasurements = this.simulation.os === 'android';
    const now = this.getUnixSeconds();
    const workout = { sport: getSportByCode(sportCode), start: now, end: now, duration: 0 };
    this.runningWorkout = { watch, workout, isPaused: false, shouldSendMeasurements };
    this.scheduleTick(this.runningWorkout);
  }

  startSendingMeasurements(): void {
    if (this.runningWorkout) this.runningWorkout.shouldSendMeasurements = true;
  }

  setPaused(isPaused: boolean): void {
    if (this.runningWorkout) this.runningWorkout.isPaused = isPaused;
  }

  end(): void {
    this.runningWorkout?.watch.addHeartRateRecords(this.runningWorkout.workout);
    this.runningWorkout = undefined;
  }

  /**
   * Simulates a button that the wearer presses on the watch to pause, resume or end. If the watch is connected, the
   * phone then changes its workout, too. The watch can pause only together with the phone, but it always ends its
   * workout.
   */
  pressButton(button: 'pauseOrResume' | 'end'): void {
    if (!this.runningWorkout) return;
    const { watch, isPaused } = this.runningWorkout;
    const command = button === 'end' ? 'end' : isPaused ? 'resume' : 'pause';
    if (this.simulation.connections.isConnected(watch.mac))
      this.emitEvent({ sportLinkData: 'status', sportStatus: command });
    if (button === 'end') this.end();
  }

  private scheduleTick(runningWorkout: RunningWorkout): void {
    this.simulation.environment.clock.setTimeout(() => {
      if (runningWorkout !== this.runningWorkout) return;
      if (!runningWorkout.isPaused) {
        const { watch, workout, shouldSendMeasurements } = runningWorkout;
        runningWorkout.workout = { ...workout, end: this.getUnixSeconds(), duration: workout.duration + 1 };
        watch.saveWorkout(runningWorkout.workout);
        if (shouldSendMeasurements && this.simulation.connections.isConnected(watch.mac))
          this.emitMeasurements(watch, runningWorkout.workout);
      }
      this.scheduleTick(runningWorkout);
    }, TICK_MS);
  }

  private emitMeasurements(watch: SimulatedWatch, workout: Workout): void {
    const { sport, duration } = workout;
    const increasedWorkout = { sport, duration: duration * WATCH_MEASUREMENT_FACTOR };
    const { kilocalories } = getWorkoutMeasurements(increasedWorkout);
    const sportSpecificValues = getSportSpecificValues(increasedWorkout);
    sportSpecificValues[DISTANCE_INDEX] = getSportSpecificValues(workout)[DISTANCE_INDEX];
    const toHex = (value: number, length: number) => Math.round(value).toString(16).padStart(length, '0');
    this.emitEvent({
      sportLinkData: 'data',
      // The data starts with the time, which has four bytes.
      heartValue: watch.getHeartRateData().slice(8, 10),
      calorie: toHex(kilocalories, 4),
      sportValue: sportSpecificValues.map((value) => toHex(value, 8)).join(''),
    });
  }

  private getUnixSeconds(): number {
    return Math.floor(this.simulation.environment.clock.now() / 1000);
  }

  private emitEvent(payload: SportLinkDataEvent): void {
    this.simulation.environment.emit(DeviceEvents.sport_link_data_event, payload);
  }
}
