/** A time of day. */
export interface ClockTime {
  hours: number;
  minutes: number;
  seconds: number;
}

/** The time that all images of watch faces show, because the hands look best then. */
export const SAMPLE_TIME: ClockTime = { hours: 10, minutes: 9, seconds: 35 };

/** Returns the angles of the hands in degrees, clockwise from twelve o'clock. */
export function getHandAngles({ hours, minutes, seconds }: ClockTime) {
  return {
    hourAngle: ((hours % 12) + minutes / 60) * 30,
    minuteAngle: minutes * 6,
    secondAngle: seconds * 6,
  };
}
