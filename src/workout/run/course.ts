/** Fewer than these make no record. */
const LEAST_SECONDS = 60;
const LEAST_METRES = 100;

export const COUNT_DOWN_FROM = 3;

export type Phase =
  /** The phone's permissions are being asked for. */
  | 'waiting'
  | 'countdown'
  | 'running'
  | 'paused'
  /** Over, and on its way into a record. */
  | 'finishing'
  /** Over without a trace. */
  | 'discarded';

/** Where a workout stands. Times are in milliseconds. */
export interface Course {
  readonly phase: Phase;
  readonly countDownTime: number;
  readonly startedAt: number;
  /** When the present pause began. */
  readonly pausedAt: number;
  /** All pauses that are over. */
  readonly pausedFor: number;
  readonly endedAt: number;
  /** The user is asked whether a workout that is too short may go. */
  readonly showStopTip: boolean;
}

export const newCourse: Course = {
  phase: 'waiting',
  countDownTime: COUNT_DOWN_FROM,
  startedAt: 0,
  pausedAt: 0,
  pausedFor: 0,
  endedAt: 0,
  showStopTip: false,
};

/** Everything that can happen to a workout. `metres` is the way so far. */
export type Happening =
  | { what: 'permissions answered' }
  | { what: 'second counted down' }
  | { what: 'pause' }
  | { what: 'resume' }
  | { what: 'end button held'; metres: number }
  | { what: 'short workout given up' }
  /** By the watch, by its absence, or because the screen has to go. */
  | { what: 'ended without asking'; metres: number };

/** What a workout is after something has happened at a time. What can't happen now changes nothing. */
export function nextCourse(course: Course, happening: Happening, now: number): Course {
  const { phase, countDownTime } = course;
  switch (happening.what) {
    case 'permissions answered':
      return phase === 'waiting' ? { ...course, phase: 'countdown' } : course;
    case 'second counted down':
      if (phase !== 'countdown') return course;
      if (countDownTime > 1) return { ...course, countDownTime: countDownTime - 1 };
      return { ...course, countDownTime: 0, phase: 'running', startedAt: now };
    case 'pause':
      return phase === 'running' ? { ...course, phase: 'paused', pausedAt: now } : course;
    case 'resume':
      return phase === 'paused' ? { ...withoutPause(course, now), phase: 'running' } : course;
    case 'end button held':
      if (phase !== 'paused') return course;
      return isTooShort(course, happening.metres, now)
        ? { ...course, showStopTip: true }
        : ended(course, now);
    case 'short workout given up':
      return course.showStopTip ? { ...course, phase: 'discarded', showStopTip: false } : course;
    case 'ended without asking':
      if (isOver(course)) return course;
      if (!isTooShort(course, happening.metres, now)) return ended(course, now);
      return { ...course, phase: 'discarded', showStopTip: false };
  }
}

/** Milliseconds of movement: a pause doesn't count, also while it lasts. */
export function activeTime(course: Course, now: number): number {
  const { phase, startedAt, pausedAt, pausedFor, endedAt } = course;
  if (startedAt === 0) return 0;
  const until = phase === 'paused' ? pausedAt : endedAt || now;
  return Math.max(0, until - startedAt - pausedFor);
}

export const isOver = ({ phase }: Course) => phase === 'finishing' || phase === 'discarded';

function isTooShort(course: Course, metres: number, now: number): boolean {
  return activeTime(course, now) < LEAST_SECONDS * 1000 || metres < LEAST_METRES;
}

function withoutPause(course: Course, now: number): Course {
  const { phase, pausedAt, pausedFor } = course;
  const pause = phase === 'paused' ? now - pausedAt : 0;
  return { ...course, pausedFor: pausedFor + pause, showStopTip: false };
}

function ended(course: Course, now: number): Course {
  return { ...withoutPause(course, now), phase: 'finishing', endedAt: now };
}
