import { SportFunctionType } from '../../device/enumerations';

const parseHexId = (hexId: string) => Number.parseInt(hexId, 16);

/** Types of health records that the home tab uses, with their decimal IDs. */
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

/** Data that a card shows: records of one type, or values that the cloud provides separately. */
export type CardDataType = number | 'training load' | 'cycle';

/** All types, in the order of their requests. */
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
