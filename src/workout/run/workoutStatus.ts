/** Shorter workouts aren't saved. */
const MIN_WORKOUT_SECONDS = 60;
const MIN_WORKOUT_METRES = 100;

export const COUNTDOWN_SECONDS = 3;

export type WorkoutPhase =
  /** The app is asking for the phone's permissions. */
  | 'preparing'
  | 'countdown'
  | 'running'
  | 'paused'
  /** The workout has ended and is being saved. */
  | 'finishing'
  /** The workout has ended without being saved. */
  | 'discarded';

/** The phase of a workout and its times in milliseconds. */
export interface WorkoutStatus {
  readonly phase: WorkoutPhase;
  readonly countDownTime: number;
  readonly startedAt: number;
  /** Start of the current pause. */
  readonly pausedAt: number;
  /** Total duration of earlier pauses. */
  readonly pausedMs: number;
  readonly endedAt: number;
  /** Whether a dialog is open that tells the user that the workout is too short to be saved. */
  readonly showStopTip: boolean;
}

export const initialWorkoutStatus: WorkoutStatus = {
  phase: 'preparing',
  countDownTime: COUNTDOWN_SECONDS,
  startedAt: 0,
  pausedAt: 0,
  pausedMs: 0,
  endedAt: 0,
  showStopTip: false,
};

/** Everything that can happen to a workout. `metres` is the distance so far. */
export type WorkoutEvent =
  | { type: 'permissions checked' }
  | { type: 'countdown tick' }
  | { type: 'pause' }
  | { type: 'resume' }
  | { type: 'end button held'; metres: number }
  | { type: 'short workout discarded' }
  /** Ended by the watch, because the watch was disconnected too long, or because the screen closes. */
  | { type: 'ended automatically'; metres: number };

/** Returns the workout's status after an event. Events that aren't possible in the current phase change nothing. */
export function applyEvent(status: WorkoutStatus, event: WorkoutEvent, now: number): WorkoutStatus {
  const { phase, countDownTime } = status;
  switch (event.type) {
    case 'permissions checked':
      return phase === 'preparing' ? { ...status, phase: 'countdown' } : status;
    case 'countdown tick':
      if (phase !== 'countdown') return status;
      if (countDownTime > 1) return { ...status, countDownTime: countDownTime - 1 };
      return { ...status, countDownTime: 0, phase: 'running', startedAt: now };
    case 'pause':
      return phase === 'running' ? { ...status, phase: 'paused', pausedAt: now } : status;
    case 'resume':
      return phase === 'paused' ? { ...endPause(status, now), phase: 'running' } : status;
    case 'end button held':
      if (phase !== 'paused') return status;
      return isTooShort(status, event.metres, now)
        ? { ...status, showStopTip: true }
        : endWorkout(status, now);
    case 'short workout discarded':
      return status.showStopTip ? { ...status, phase: 'discarded', showStopTip: false } : status;
    case 'ended automatically':
      if (hasEnded(status)) return status;
      if (!isTooShort(status, event.metres, now)) return endWorkout(status, now);
      return { ...status, phase: 'discarded', showStopTip: false };
  }
}

/** Returns the duration in milliseconds without pauses. The current pause doesn't count either. */
export function getActiveMs(status: WorkoutStatus, now: number): number {
  const { phase, startedAt, pausedAt, pausedMs, endedAt } = status;
  if (startedAt === 0) return 0;
  const end = phase === 'paused' ? pausedAt : endedAt || now;
  return Math.max(0, end - startedAt - pausedMs);
}

export const hasEnded = ({ phase }: WorkoutStatus) => phase === 'finishing' || phase === 'discarded';

function isTooShort(status: WorkoutStatus, metres: number, now: number): boolean {
  return getActiveMs(status, now) < MIN_WORKOUT_SECONDS * 1000 || metres < MIN_WORKOUT_METRES;
}

function endPause(status: WorkoutStatus, now: number): WorkoutStatus {
  const { phase, pausedAt, pausedMs } = status;
  const pauseMs = phase === 'paused' ? now - pausedAt : 0;
  return { ...status, pausedMs: pausedMs + pauseMs, showStopTip: false };
}

function endWorkout(status: WorkoutStatus, now: number): WorkoutStatus {
  return { ...endPause(status, now), phase: 'finishing', endedAt: now };
}
