import type { WatchWorkoutOperations } from '../../../src/platform/native/watchWorkouts';
import type { Services } from '../services';

const State = { start: '02', pause: '03', resume: '04', end: '05' } as const;
const JOINS = '82';
const STAYS_OUT = '81';
const DONE = '0200';

export function watchWorkouts({
  simulation,
  linkedWorkout,
  motion,
  reports,
}: Services): WatchWorkoutOperations {
  const { links, kind, around } = simulation;

  return {
    checkSportLinkage: async (sportKey, state, mac) => {
      if (state === State.start) motion.prepare(Number(sportKey));
      // The wearer stops with the phone, also where the watch doesn't hear of it.
      if (state === State.end) linkedWorkout.pause(true);
      const watch = links.watch(mac);
      if (state === State.start) {
        const { running, isOnCall } = watch.state.value;
        const answer = running || isOnCall ? STAYS_OUT : JOINS;
        if (answer === JOINS) linkedWorkout.start(watch, Number(sportKey));
        return kind === 'android' ? `02${answer}` : answer;
      }
      if (state === State.pause || state === State.resume) linkedWorkout.pause(state === State.pause);
      else linkedWorkout.end();
      return DONE;
    },

    listerSportData: async (mac) => {
      links.watch(mac);
      linkedWorkout.listen();
    },

    // The phone tells of its workout whether a watch is there or not.
    startSendGpsToDevice: async (point) => reports.addPosition(point),
    syncSportDataToNotify: async (summary) => reports.update(summary),

    initSpeechUtility: async () => undefined,
    startSpeak: async (text) => reports.speak(text),
    stopSpeak: async () => around.voice.stop(),
  };
}
