import { SportFunctionType } from '../../device/enumerations';

const decimal = (id: string) => Number.parseInt(id, 16);

/** The functions of the watch that the home tab knows, by the decimal ids of their records. */
export const CardFunction = {
  heartRate: decimal(SportFunctionType.heart_rate),
  bloodPressure: decimal(SportFunctionType.blood_pressure),
  bloodOxygen: decimal(SportFunctionType.blood_oxygen),
  steps: decimal(SportFunctionType.count_step),
  workout: decimal(SportFunctionType.motion_mode),
  sleep: decimal(SportFunctionType.sleep_data),
  stress: decimal(SportFunctionType.watch_stress),
  vitalityScore: decimal(SportFunctionType.vitality_score),
};

/** The records of a function, by its number, or what the cloud has made of several. */
export type HomeList = number | 'training load' | 'cycle';

/** In the order in which they are asked for. */
export const allLists: readonly HomeList[] = [
  CardFunction.vitalityScore,
  CardFunction.steps,
  CardFunction.workout,
  CardFunction.sleep,
  CardFunction.bloodOxygen,
  CardFunction.stress,
  'cycle',
  CardFunction.heartRate,
  'training load',
];
