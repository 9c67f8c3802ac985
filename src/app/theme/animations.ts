/** A row of dots with a wave of light running along it. */
export interface DotWave {
  dotCount: number;
  /** How many dots the wave lights on each side of its crest. */
  spread: number;
  /** Milliseconds from one end to the other. */
  periodMs: number;
  color: string;
}

/** Plays while the phone looks for its watch; both themes show it on their cards. */
export const i_device_reconnecting: DotWave = { dotCount: 13, spread: 4, periodMs: 1400, color: '#FB471F' };
