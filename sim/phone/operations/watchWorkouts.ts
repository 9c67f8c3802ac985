import type { WatchWorkoutOperations } from '../../../src/platform/native/watchWorkouts';
import type { Services } from '../services';

const WorkoutCommand = { start: '02', pause: '03', resume: '04', end: '05' } as const;
const WATCH_JOINED_RESPONSE = '82';
const WATCH_DECLINED_RESPONSE = '81';
const SUCCESS_RESPONSE = '0200';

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
      const watch = connections.getConnectedWatch(mac);
      if (command === WorkoutCommand.start) {
        const { running, isOnCall } = watch.state.value;
        const response = running || isOnCall ? WATCH_DECLINED_RESPONSE : WATCH_JOINED_RESPONSE;
        if (response === WATCH_JOINED_RESPONSE) joinedWorkout.start(watch, Number(sportKey));
        return os === 'android' ? `02${response}` : response;
      }
      if (command === WorkoutCommand.pause || command === WorkoutCommand.resume)
        joinedWorkout.setPaused(command === WorkoutCommand.pause);
      else joinedWorkout.end();
      return SUCCESS_RESPONSE;
    },

    listerSportData: async (mac) => {
      connections.getConnectedWatch(mac);
      joinedWorkout.startSendingMeasurements();
    },

    // Sending positions and updating the notification also work without a watch, so the connection isn't checked.
    startSendGpsToDevice: async (point) => workoutOutput.addPosition(point),
    syncSportDataToNotify: async (summary) => workoutOutput.updateNotice(summary),

    initSpeechUtility: async () => undefined,
    startSpeak: async (text) => workoutOutput.speak(text),
    stopSpeak: async () => environment.speech.stop(),
  };
}
