import { SportFunctionType } from '../../device/enumerations';

const parseHexId = (hexId: string) => Number.parseInt(hexId, 16);

/** The functions of the watch that the home tab knows, by the decimal ids of their records. */
export const RecordType = {
  heartRate: parseHexId(SportFunctionType.heart_rate),
  bloodPressure: parseHexId(SportFunctionType.blood_pressure),
  bloodOxygen: parseHexId(SportFunctionType.blood_oxygen),
  steps: parseHexId(SportFunctionType.count_step),
  workout: parseHexId(SportFunctionType.motion_mode),
  sleep: parseHexId(SportFunctionType.sleep_data),
  stress: parseHexId(SportFunctionType.watch_stress),
  vitalityScore: parseHexId(SportFunctionType.vitality_score),
};

/** The records of a function, by its number, or what the cloud has made of several. */
export type CardDataType = number | 'training load' | 'cycle';

/** In the order in which they are asked for. */
export const cardDataTypes: readonly CardDataType[] = [
  RecordType.vitalityScore,
  RecordType.steps,
  RecordType.workout,
  RecordType.sleep,
  RecordType.bloodOxygen,
  RecordType.stress,
  'cycle',
  RecordType.heartRate,
  'training load',
];
