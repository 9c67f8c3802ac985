/*
 * Advances a workout once per second, stores it on the watch and sends its figures to the phone as
 * hexadecimal text. One object holds the running workout, and its identity tells a timer whether
 * it is still in charge. Presses on the watch just send an event; pausing and ending happen when
 * the matching methods are called.
 */
import { DeviceEvents } from '../../src/device/enumerations';
import type { SportLinkDataEvent } from '../../src/platform/eventPayloads';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { figuresOf, sportFigures, sportWithCode, type Workout } from '../watch/sports';
import type { Simulation } from './Simulation';

const TICK = 1000;

/** The watch counts more steps and calories than the phone, so that one can see whose figures are shown. */
const GENEROSITY = 1.04;
const METRES = 1;

interface Running {
  watch: SimulatedWatch;
  workout: Workout;
  isPaused: boolean;
  /** An iOS phone has to ask for the figures. */
  isHeard: boolean;
}

/** The phone's workout that a watch has joined: the watch sends its figures while the link stands. */
export class LinkedWorkout {
  private running: Running | undefined;

  constructor(private readonly simulation: Simulation) {}

  isOn(watch: SimulatedWatch): boolean {
    return this.running?.watch === watch;
  }

  /**
   * Replaces a workout that is still running, without recording its pulse.
   */
  start(watch: SimulatedWatch, sportCode: number): void {
    const isHeard = this.simulation.kind === 'android';
    const now = this.now();
    const workout = { sport: sportWithCode(sportCode), start: now, end: now, duration: 0 };
    this.running = { watch, workout, isPaused: false, isHeard };
    this.tick(this.running);
  }

  /**
   * Takes effect with the next tick. Each start on iOS needs this call again.
   */
  listen(): void {
    if (this.running) this.running.isHeard = true;
  }

  pause(isPaused: boolean): void {
    if (this.running) this.running.isPaused = isPaused;
  }

  end(): void {
    this.running?.watch.recordPulse(this.running.workout);
    this.running = undefined;
  }

  /** The wearer pauses, resumes or ends on the watch; the phone then follows. */
  press(sportStatus: 'pauseOrResume' | 'end'): void {
    if (!this.running || !this.simulation.links.isOpen(this.running.watch.mac)) return;
    const status = sportStatus === 'end' ? 'end' : this.running.isPaused ? 'resume' : 'pause';
    this.emit({ sportLinkData: 'status', sportStatus: status });
  }

  private tick(running: Running): void {
    this.simulation.around.clock.setTimeout(() => {
      // Ends the chain of timers after end() or another start(). Without it, two chains could
      // count at the same time.
      if (running !== this.running) return;
      // The timer goes on during a pause, but the duration stands still. After 10 s of sport, a
      // pause of 5 s and 3 s more, the duration is 13 while the end is about 18 s after the start.
      if (!running.isPaused) {
        const { watch, workout, isHeard } = running;
        running.workout = { ...workout, end: this.now(), duration: workout.duration + 1 };
        watch.liveThrough(running.workout);
        // Without a link the figures aren't sent, but the workout on the watch still grows.
        if (isHeard && this.simulation.links.isOpen(watch.mac)) this.tellFigures(running.workout);
      }
      this.tick(running);
    }, TICK);
  }

  private tellFigures(workout: Workout): void {
    const { sport, duration } = workout;
    const generous = { sport, duration: duration * GENEROSITY };
    const { kilocalories, heartRate } = figuresOf(generous);
    const fields = sportFigures(generous);
    // This entry is computed from the real duration. After 100 s, the others are those of 104 s.
    fields[METRES] = sportFigures(workout)[METRES];
    // Rounds and pads with zeros: 255 with length 4 gives "00ff". A longer number isn't cut.
    const digits = (value: number, length: number) => Math.round(value).toString(16).padStart(length, '0');
    this.emit({
      sportLinkData: 'data',
      heartValue: digits(heartRate + (duration % 5), 2),
      calorie: digits(kilocalories, 4),
      sportValue: fields.map((value) => digits(value, 8)).join(''),
    });
  }

  private now(): number {
    return Math.floor(this.simulation.around.clock.now() / 1000);
  }

  private emit(payload: SportLinkDataEvent): void {
    this.simulation.around.emit(DeviceEvents.sport_link_data_event, payload);
  }
}
