import { systemClock } from '../../platform/clock';

/** Prevents repeated taps from triggering an action twice. Callers that pass no tag share one. */
export class TouchFilter {
  /** Timestamp of the last accepted tap for each tag. */
  static readonly timeMap = new Map<string, number>();

  /**
   * Returns whether to accept a tap, and stores the time of each accepted one. A tap is accepted if the last accepted
   * one was more than `interval` milliseconds ago.
   */
  static filter(interval = 400, tag = 'TouchFilter'): boolean {
    return TouchFilter.filterWithTime(interval, TouchFilter.timeMap.get(tag) ?? 0, tag);
  }

  /** Like `filter`, but with the time of the last accepted tap as a parameter. */
  static filterWithTime(interval: number, lastTime: number, tag = 'TouchFilter'): boolean {
    const now = systemClock.now();
    const elapsedMs = now - (Number(lastTime) || 0);
    // The time can be negative if the phone's clock has been set back. Accept the tap then.
    if (elapsedMs >= 0 && elapsedMs <= interval) return false;
    TouchFilter.timeMap.set(tag, now);
    return true;
  }
}
