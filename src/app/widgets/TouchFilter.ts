import { systemClock } from '../../platform/clock';

/** Keeps impatient fingers from doing a thing twice. Everybody who gives no tag of his own shares one. */
export class TouchFilter {
  /** When each tag was last accepted, in milliseconds. */
  static readonly timeMap = new Map<string, number>();

  /** Whether a tap may go on: more than `interval` milliseconds have passed since the last that did. */
  static filter(interval = 400, tag = 'TouchFilter'): boolean {
    return TouchFilter.filterWithTime(interval, TouchFilter.timeMap.get(tag) ?? 0, tag);
  }

  static filterWithTime(interval: number, lastTime: number, tag = 'TouchFilter'): boolean {
    const now = systemClock.now();
    const elapsedMs = now - (Number(lastTime) || 0);
    // The phone's clock may have been put back.
    if (elapsedMs >= 0 && elapsedMs <= interval) return false;
    TouchFilter.timeMap.set(tag, now);
    return true;
  }
}
