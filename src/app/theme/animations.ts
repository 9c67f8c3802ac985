/** An animated row of dots with a wave of light that runs along it. */
export interface DotWave {
  dotCount: number;
  /** Number of dots that light up on each side of the wave's crest. */
  spread: number;
  /** Time that the wave takes from one end to the other. */
  periodMs: number;
  color: string;
}

/** Shown on the watch card while the phone is connecting to the watch. Both themes use it. */
export const i_device_reconnecting: DotWave = { dotCount: 13, spread: 4, periodMs: 1400, color: '#FB471F' };
