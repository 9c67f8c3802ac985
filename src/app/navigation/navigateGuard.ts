import { type Clock, systemClock } from '../../platform/clock';
import { doubleTap } from '../widgets/touchShield';

/** Keeps a double tap from opening a screen twice: a request soon after an accepted one is refused. */
export class NavigateGuard {
  private lastAccepted = 0;

  constructor(private readonly clock: Clock = systemClock) {}

  accepts(): boolean {
    const now = this.clock.now();
    const passed = now - this.lastAccepted;
    if (passed > 0 && passed < doubleTap) return false;
    this.lastAccepted = now;
    return true;
  }
}
