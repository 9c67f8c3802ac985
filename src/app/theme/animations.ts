/** A row of dots with a wave of light running along it. */
export interface DotWave {
  dots: number;
  /** How many dots the wave lights on each side of its crest. */
  reach: number;
  /** Milliseconds from one end to the other. */
  period: number;
  color: string;
}

/** Plays while the phone looks for its watch; both themes show it on their cards. */
export const i_device_reconnecting: DotWave = { dots: 13, reach: 4, period: 1400, color: '#FB471F' };
