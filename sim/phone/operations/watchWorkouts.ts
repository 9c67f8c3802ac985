import type { WatchWorkoutOperations } from '../../../src/platform/native/watchWorkouts';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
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

  /** Starts the workout on the watch, unless it is busy. Returns the response of the watch. */
  const joinWorkout = (watch: SimulatedWatch, sportCode: number) => {
    const { running, isOnCall } = watch.state.value;
    if (running || isOnCall) return WATCH_DECLINED_RESPONSE;
    joinedWorkout.start(watch, sportCode);
    return WATCH_JOINED_RESPONSE;
  };

  return {
    checkSportLinkage: async (sportKey, command, mac) => {
      if (command === WorkoutCommand.start) motion.setSport(Number(sportKey));
      // The wearer stops when the phone ends the workout, even if the watch isn't connected.
      if (command === WorkoutCommand.end) joinedWorkout.setPaused(true);
      const watch = connections.getConnectedWatch(mac);
      switch (command) {
        case WorkoutCommand.start: {
          const response = joinWorkout(watch, Number(sportKey));
          return os === 'android' ? `02${response}` : response;
        }
        case WorkoutCommand.pause:
          joinedWorkout.setPaused(true);
          return SUCCESS_RESPONSE;
        case WorkoutCommand.resume:
          joinedWorkout.setPaused(false);
          return SUCCESS_RESPONSE;
        default:
          joinedWorkout.end();
          return SUCCESS_RESPONSE;
      }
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
