/*
 * Replays timed happenings through `nextCourse` and checks the course that results. `after` first
 * passes the permissions and the countdown, so each test begins with a running workout and gives
 * its times as minutes since `START`. As the time is always an argument, no clock has to be faked.
 */
import { activeTime, type Course, type Happening, newCourse, nextCourse } from './course';

const MINUTE = 60_000;
const START = 1_700_000_000_000;

type Step = [minutes: number, happening: Happening];

/** A workout that started at `START`, and what has happened since. */
function after(...steps: Step[]): Course {
  // The countdown begins at 3, so it takes exactly three ticks to reach 'running', and only the
  // last one sets `startedAt`.
  const began: Happening[] = [
    { what: 'permissions answered' },
    { what: 'second counted down' },
    { what: 'second counted down' },
    { what: 'second counted down' },
  ];
  const running = began.reduce((course, happening) => nextCourse(course, happening, START), newCourse);
  return steps.reduce(
    (course, [minutes, happening]) => nextCourse(course, happening, START + minutes * MINUTE),
    running,
  );
}

const pause: Happening = { what: 'pause' };
const resume: Happening = { what: 'resume' };
const hold = (metres: number): Happening => ({ what: 'end button held', metres });
const cut = (metres: number): Happening => ({ what: 'ended without asking', metres });

it('counts the time of movement only, also while a pause lasts', () => {
  const seconds = (course: Course, minutes: number) => activeTime(course, START + minutes * MINUTE) / 1000;
  expect(seconds(after([4, pause]), 9)).toBe(240);
  expect(seconds(after([4, pause], [14, resume]), 15)).toBe(300);
  // Pauses of 10 and 4 minutes are deducted from an end at minute 20, which leaves 360 seconds.
  // Asking at minute 60 gives the same, because `endedAt` then replaces the current time.
  const ended = after([4, pause], [14, resume], [16, pause], [20, hold(900)]);
  expect(ended.phase).toBe('finishing');
  expect(seconds(ended, 60)).toBe(360);
});

it.each([
  ['a minute and 100 m', 1, 100, 'finishing', 'finishing'],
  ['59 seconds of a long way', 59 / 60, 5000, 'paused', 'discarded'],
  ['ten minutes on the spot', 10, 99, 'paused', 'discarded'],
])(
  '%s: the user is asked before a workout is thrown away, nobody else is',
  (_, minutes, metres, held, cutOff) => {
    // The end button works only during a pause. The minute until it is held must not count, or 59
    // seconds would become 119 and pass the limit of 60.
    const asked = after([minutes, pause], [minutes + 1, hold(metres)]);
    expect([asked.phase, asked.showStopTip]).toEqual([held, held === 'paused']);
    expect(after([minutes, cut(metres)]).phase).toBe(cutOff);
    if (held === 'finishing') return;
    expect(nextCourse(asked, resume, START)).toMatchObject({ phase: 'running', showStopTip: false });
    expect(nextCourse(asked, { what: 'short workout given up' }, START).phase).toBe('discarded');
  },
);

it('lets nothing change a workout that is over', () => {
  const over = after([5, cut(900)]);
  const happenings = [pause, resume, hold(900), cut(900), { what: 'short workout given up' } as const];
  // `toBe` requires the very same object, so an equal copy would fail too.
  for (const happening of happenings) expect(nextCourse(over, happening, START + 9 * MINUTE)).toBe(over);
});
