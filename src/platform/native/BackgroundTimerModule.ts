/**
 * A timer that also runs while the app is in the background, and keeps the phone awake. Android stops React Native's
 * own timers then.
 */
export interface BackgroundTimerModule {
  /** Resolves after `ms` milliseconds. */
  wait(ms: number): Promise<void>;
}
