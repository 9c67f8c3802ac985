/** The types of records that watches upload, with their IDs. */
export const RecordType = {
  heartRate: 83,
  bloodOxygen: 85,
  activity: 86,
  workout: 87,
  sleep: 88,
  stress: 157,
  restingHeartRate: 218,
  vitalityScore: 341,
} as const;
