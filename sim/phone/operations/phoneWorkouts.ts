import type { PhoneWorkoutOperations } from '../../../src/platform/native/phoneServices';
import type { Services } from '../services';

export function phoneWorkouts({ simulation, shelf, motion }: Services): PhoneWorkoutOperations {
  let seconds = 0;

  return {
    getCurrentLocation: () => motion.fix(),
    removeLocationListener: async () => motion.stop(),

    bindLocationService: async (sportTag) => {
      seconds = 0;
      motion.prepare(Number(sportTag));
    },
    startOrStop: async (running) => {
      if (running) motion.start(() => motion.tellLocation(++seconds));
      else motion.stop();
    },
    unBindLocationService: async () => motion.stop(),

    openStepSensor: async () => motion.start(() => motion.tellSteps()),
    closeStepSensor: async (stopValue) => {
      motion.stop();
      if (stopValue < 0) motion.reset();
    },

    getExeciseDatas: async () => simulation.form(shelf.list()),
    deleteConfigs: async (records) => shelf.remove(records),
  };
}
