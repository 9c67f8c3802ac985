/** What a clock shows. */
export interface ClockTime {
  hours: number;
  minutes: number;
  seconds: number;
}

/** Faces look best then: their pictures all show it. */
export const SAMPLE_TIME: ClockTime = { hours: 10, minutes: 9, seconds: 35 };

/** Where the hands point. */
export function getHandAngles({ hours, minutes, seconds }: ClockTime) {
  return { hour: ((hours % 12) + minutes / 60) * 30, minute: minutes * 6, second: seconds * 6 };
}
