/** What the watches record, by the ids under which it is uploaded. */
export const RecordFunction = {
  heartRate: 83,
  bloodOxygen: 85,
  activity: 86,
  workout: 87,
  sleep: 88,
  stress: 157,
  restingHeartRate: 218,
  vitalityScore: 341,
} as const;
