/*
 * Decides which single notice lies over a watch's face. `noticeOn` checks the possible reasons
 * from most to least urgent and returns at the first that applies, so the order of the checks is
 * the priority. The answers carry callbacks that change the watch's state or go through
 * `happenings`.
 */
import type { WatchLook } from '../../panel/panel';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import type { Happenings } from '../happenings';
import type { Services } from '../services';

type Notice = WatchLook['notice'];

function notice(title: string, text: string, answers: Record<string, () => unknown> = {}): Notice {
  return { title, text, answers: Object.entries(answers).map(([label, press]) => ({ label, press })) };
}

/**
 * Minutes aren't split into hours: 125,900 ms give '2:05', and 3,661,000 ms give '61:01'.
 */
const minutesAndSeconds = (ms: number) => {
  const seconds = Math.floor(ms / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
};

/** What lies over the watch's face: the most urgent thing that it has to show. */
export function noticeOn(watch: SimulatedWatch, services: Services, happenings: Happenings): Notice {
  const { binder, transfers, linkedWorkout, simulation } = services;
  const { startsUntil, isRinging, isOnCall, running, notice: told } = watch.state.value;
  if (simulation.around.clock.now() < startsUntil) return notice('QIV', 'Starting');
  // Only the watch that is being asked shows the question; others go on to the next checks.
  if (binder.asking === watch.mac) {
    return notice('Join this phone?', '', {
      Yes: () => happenings.answerOnWatch(watch, true),
      No: () => happenings.answerOnWatch(watch, false),
    });
  }
  if (isRinging) {
    return notice('Here I am!', 'The phone looks for me', { Stop: () => happenings.stopRinging(watch) });
  }
  if (told) return notice(told.title, told.text, { OK: () => watch.state.change({ notice: null }) });
  if (isOnCall) return notice('On a call', '', { 'Hang up': () => watch.state.change({ isOnCall: false }) });

  const file = transfers.arriving(watch);
  if (file) return notice(`${file.progress}%`, `New ${file.what}`);
  // Past this point there is a workout, either running on the watch itself or linked with the
  // phone's.
  if (!running && !linkedWorkout.isOn(watch)) return undefined;

  const answers = {
    Pause: () => happenings.pauseOrResumeWorkout(watch),
    End: () => happenings.endWorkout(watch),
  };
  if (!running) return notice('Workout', 'Together with the phone', answers);
  const { sport, startedAt, pausedAt, pausedFor } = running;
  // A pause freezes the time at `pausedAt`. Started at 0 s, with 10 s of earlier pauses and paused
  // at 70 s, it shows '1:00 paused'.
  const time = minutesAndSeconds((pausedAt ?? simulation.around.clock.now()) - startedAt - pausedFor);
  return notice(pausedAt === undefined ? time : `${time} paused`, sport.replaceAll('_', ' '), answers);
}
