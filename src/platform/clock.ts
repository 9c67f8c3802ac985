import { NativeModules as installedModules } from 'react-native';
import type { BackgroundTimerModule } from './native/BackgroundTimerModule';
import type { NativeModules } from './native/NativeModules';

/** The current time and the timers of a class. Tests can pass their own clock. */
export interface Clock {
  now(): number;
  setTimeout(action: () => void, ms: number): Timer;
  clearTimeout(timer: Timer): void;
  setInterval(action: () => void, ms: number): Timer;
  clearInterval(timer: Timer): void;
}

/** The value that identifies a timer. Its type depends on the clock. */
export type Timer = number | object;

type SystemTimer = ReturnType<typeof setTimeout>;

export const systemClock: Clock = {
  now: () => Date.now(),
  setTimeout: (action, ms) => setTimeout(action, ms),
  clearTimeout: (timer) => clearTimeout(timer as SystemTimer),
  setInterval: (action, ms) => setInterval(action, ms),
  clearInterval: (timer) => clearInterval(timer as SystemTimer),
};

/** Creates a clock whose timers use the native module. */
export function createBackgroundClock(backgroundTimer: BackgroundTimerModule): Clock {
  const activeTimers = new Set<Timer>();
  const startTimer = (timer: Timer, onElapsed: () => void, ms: number) => {
    activeTimers.add(timer);
    void backgroundTimer.wait(ms).then(() => {
      if (activeTimers.delete(timer)) onElapsed();
    });
    return timer;
  };
  const startInterval = (timer: Timer, action: () => void, ms: number): Timer => {
    const onElapsed = () => {
      startInterval(timer, action, ms);
      action();
    };
    return startTimer(timer, onElapsed, ms);
  };
  const clearTimer = (timer: Timer) => void activeTimers.delete(timer);
  return {
    now: systemClock.now,
    setTimeout: (action, ms) => startTimer({}, action, ms),
    clearTimeout: clearTimer,
    setInterval: (action, ms) => startInterval({}, action, ms),
    clearInterval: clearTimer,
  };
}

const { BackgroundTimer }: Pick<NativeModules, 'BackgroundTimer'> = installedModules;

/** Use this clock for everything that must also happen while the phone's screen is off. */
export const backgroundClock: Clock = BackgroundTimer ? createBackgroundClock(BackgroundTimer) : systemClock;
