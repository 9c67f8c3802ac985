import type { PhoneWorkoutOperations } from '../../../src/platform/native/phoneServices';
import type { Services } from '../services';

export function phoneWorkouts({
  simulation,
  shelf,
}: Services): Pick<PhoneWorkoutOperations, 'getExeciseDatas' | 'deleteConfigs'> {
  return {
    getExeciseDatas: async () => simulation.form(shelf.list()),
    deleteConfigs: async (records) => shelf.remove(records),
  };
}
