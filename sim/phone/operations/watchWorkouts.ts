import type { WatchWorkoutOperations } from '../../../src/platform/native/watchWorkouts';
import type { Services } from '../services';

const WorkoutCommand = { start: '02', pause: '03', resume: '04', end: '05' } as const;
const JOINED = '82';
const DECLINED = '81';
const DONE = '0200';

export function createWatchWorkoutOperations({
  simulation,
  joinedWorkout,
  motion,
  workoutOutput,
}: Services): WatchWorkoutOperations {
  const { connections, os, environment } = simulation;

  return {
    checkSportLinkage: async (sportKey, command, mac) => {
      if (command === WorkoutCommand.start) motion.setSport(Number(sportKey));
      // The wearer stops when the phone ends the workout, even if the watch isn't connected.
      if (command === WorkoutCommand.end) joinedWorkout.setPaused(true);
      const watch = connections.getWatch(mac);
      if (command === WorkoutCommand.start) {
        const { running, isOnCall } = watch.state.value;
        const response = running || isOnCall ? DECLINED : JOINED;
        if (response === JOINED) joinedWorkout.start(watch, Number(sportKey));
        return os === 'android' ? `02${response}` : response;
      }
      if (command === WorkoutCommand.pause || command === WorkoutCommand.resume)
        joinedWorkout.setPaused(command === WorkoutCommand.pause);
      else joinedWorkout.end();
      return DONE;
    },

    listerSportData: async (mac) => {
      connections.getWatch(mac);
      joinedWorkout.startSendingValues();
    },

    // Sending positions and updating the notification also work without a watch, so the connection isn't checked.
    startSendGpsToDevice: async (point) => workoutOutput.addPosition(point),
    syncSportDataToNotify: async (summary) => workoutOutput.updateNotice(summary),

    initSpeechUtility: async () => undefined,
    startSpeak: async (text) => workoutOutput.speak(text),
    stopSpeak: async () => environment.speech.stop(),
  };
}
