/*
 * Connects the app's workout calls to the simulated motion and to the records still pending.
 * Starting passes `motion` a callback that emits locations or steps.
 */
import type { PhoneWorkoutOperations } from '../../../src/platform/native/phoneServices';
import type { Services } from '../services';

export function createPhoneWorkoutOperations({
  simulation,
  pendingRecords,
  motion,
}: Services): PhoneWorkoutOperations {
  let elapsedSeconds = 0;

  return {
    getCurrentLocation: () => motion.requestPositionJson(),
    removeLocationListener: async () => motion.stop(),

    // Only binding resets the count, so a workout paused at 5 seconds resumes with 6.
    bindLocationService: async (sportTag) => {
      elapsedSeconds = 0;
      motion.setSport(Number(sportTag));
    },
    startOrStop: async (isRunning) => {
      if (isRunning) motion.start(() => motion.emitLocation(++elapsedSeconds));
      else motion.stop();
    },
    unBindLocationService: async () => motion.stop(),

    openStepSensor: async () => motion.start(() => motion.emitSteps()),
    // A negative value also resets the motion; any other value just stops it.
    closeStepSensor: async (stopValue) => {
      motion.stop();
      if (stopValue < 0) motion.reset();
    },

    getExeciseDatas: async () => simulation.toMaybeJson(pendingRecords.getUserRecords()),
    deleteConfigs: async (records) => pendingRecords.removeRecords(records),
  };
}
