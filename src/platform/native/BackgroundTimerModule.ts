/** Android stops React Native's own timers while the app is not in front. This one goes on, and keeps the phone awake. */
export interface BackgroundTimerModule {
  /** Resolves when that time has passed. */
  wait(ms: number): Promise<void>;
}
