import { systemClock } from '../../platform/clock';
import { DOUBLE_TAP_MS } from '../widgets/touchBlocker';

/** Prevents a double tap from opening a screen twice, by rejecting navigation shortly after the last accepted one. */
export class NavigationGuard {
  private lastNavigationTime = 0;

  /** Returns whether to accept a navigation, and stores the time of each accepted one. */
  acceptNavigation(): boolean {
    const now = systemClock.now();
    const elapsedMs = now - this.lastNavigationTime;
    if (elapsedMs > 0 && elapsedMs < DOUBLE_TAP_MS) return false;
    this.lastNavigationTime = now;
    return true;
  }
}
