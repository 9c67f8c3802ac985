/*
 * Drives the workout's state machine through `applyEvent` alone, passing the time in as a number,
 * so no fake clock is needed. `applyEvents` brings a workout to the running phase and then replays
 * events at given minutes. The tests cover active time, the minimum length and the finality of an
 * ended workout.
 */
import {
  applyEvent,
  getActiveMs,
  initialWorkoutStatus,
  type WorkoutEvent,
  type WorkoutStatus,
} from './workoutStatus';

const MINUTE_MS = 60_000;
/**
 * Must not be 0, since `getActiveMs` takes a `startedAt` of 0 as not started.
 */
const START = 1_700_000_000_000;

/**
 * Minutes count from the start of the workout, not from the previous event.
 */
type TimedEvent = [minutes: number, event: WorkoutEvent];

/** Starts a workout at `START`, applies the events, and returns its status. */
function applyEvents(...events: TimedEvent[]): WorkoutStatus {
  // The ticks must match `COUNTDOWN_SECONDS`: two lower the counter from 3 to 1, and the third
  // starts the workout.
  const startEvents: WorkoutEvent[] = [
    { type: 'permissions checked' },
    { type: 'countdown tick' },
    { type: 'countdown tick' },
    { type: 'countdown tick' },
  ];
  const running = startEvents.reduce(
    (status, event) => applyEvent(status, event, START),
    initialWorkoutStatus,
  );
  return events.reduce(
    (status, [minutes, event]) => applyEvent(status, event, START + minutes * MINUTE_MS),
    running,
  );
}

const pause: WorkoutEvent = { type: 'pause' };
const resume: WorkoutEvent = { type: 'resume' };
const holdEndButton = (metres: number): WorkoutEvent => ({ type: 'end button held', metres });
const endAutomatically = (metres: number): WorkoutEvent => ({ type: 'ended automatically', metres });

it('excludes pauses from the duration, even a pause that has not ended yet', () => {
  const getActiveSeconds = (status: WorkoutStatus, minutes: number) =>
    getActiveMs(status, START + minutes * MINUTE_MS) / 1000;
  expect(getActiveSeconds(applyEvents([4, pause]), 9)).toBe(240);
  expect(getActiveSeconds(applyEvents([4, pause], [14, resume]), 15)).toBe(300);
  // The pauses last 10 and 4 minutes, the second one closed by the end itself. That leaves 20 - 14
  // = 6 minutes, and asking at minute 60 changes nothing because `endedAt` is set.
  const ended = applyEvents([4, pause], [14, resume], [16, pause], [20, holdEndButton(900)]);
  expect(ended.phase).toBe('finishing');
  expect(getActiveSeconds(ended, 60)).toBe(360);
});

it.each([
  ['a minute and 100 m', 1, 100, 'finishing', 'finishing'],
  ['59 seconds with a long distance', 59 / 60, 5000, 'paused', 'discarded'],
  ['ten minutes without moving', 10, 99, 'paused', 'discarded'],
])(
  'discards a workout only if it is too short, and asks first if the user has ended it (%s)',
  (_, minutes, metres, phaseAfterHold, phaseAfterAutomaticEnd) => {
    // The pause comes first because holding the end button has an effect only while paused. It
    // also freezes the active time at `minutes`.
    const statusAfterHold = applyEvents([minutes, pause], [minutes + 1, holdEndButton(metres)]);
    expect([statusAfterHold.phase, statusAfterHold.showStopTip]).toEqual([
      phaseAfterHold,
      phaseAfterHold === 'paused',
    ]);
    expect(applyEvents([minutes, endAutomatically(metres)]).phase).toBe(phaseAfterAutomaticEnd);
    // A saved workout shows no dialog, so there is nothing to resume or discard.
    if (phaseAfterHold === 'finishing') return;
    expect(applyEvent(statusAfterHold, resume, START)).toMatchObject({
      phase: 'running',
      showStopTip: false,
    });
    expect(applyEvent(statusAfterHold, { type: 'short workout discarded' }, START).phase).toBe('discarded');
  },
);

it('ignores all events after the workout has ended', () => {
  const endedStatus = applyEvents([5, endAutomatically(900)]);
  const events = [
    pause,
    resume,
    holdEndButton(900),
    endAutomatically(900),
    { type: 'short workout discarded' } as const,
  ];
  // `toBe` demands the very same object, not just an equal copy.
  for (const event of events) expect(applyEvent(endedStatus, event, START + 9 * MINUTE_MS)).toBe(endedStatus);
});
