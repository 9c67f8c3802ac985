import { NativeModules as installedModules } from 'react-native';
import type { BackgroundTimerModule } from './native/BackgroundTimerModule';
import type { NativeModules } from './native/NativeModules';

/** The time a unit lives by: tests hand in one that they turn themselves. */
export interface Clock {
  now(): number;
  setTimeout(action: () => void, ms: number): Timer;
  clearTimeout(timer: Timer): void;
  setInterval(action: () => void, ms: number): Timer;
  clearInterval(timer: Timer): void;
}

/** Whatever the clock knows it by. */
export type Timer = number | object;

type SystemTimer = ReturnType<typeof setTimeout>;

export const systemClock: Clock = {
  now: () => Date.now(),
  setTimeout: (action, ms) => setTimeout(action, ms),
  clearTimeout: (timer) => clearTimeout(timer as SystemTimer),
  setInterval: (action, ms) => setInterval(action, ms),
  clearInterval: (timer) => clearInterval(timer as SystemTimer),
};

export function clockOf(native: BackgroundTimerModule): Clock {
  const running = new Set<Timer>();
  const start = (timer: Timer, act: () => void, ms: number) => {
    running.add(timer);
    void native.wait(ms).then(() => {
      if (running.delete(timer)) act();
    });
    return timer;
  };
  const repeat = (timer: Timer, action: () => void, ms: number): Timer => {
    const act = () => {
      repeat(timer, action, ms);
      action();
    };
    return start(timer, act, ms);
  };
  const clear = (timer: Timer) => void running.delete(timer);
  return {
    now: systemClock.now,
    setTimeout: (action, ms) => start({}, action, ms),
    clearTimeout: clear,
    setInterval: (action, ms) => repeat({}, action, ms),
    clearInterval: clear,
  };
}

const { BackgroundTimer }: Pick<NativeModules, 'BackgroundTimer'> = installedModules;

/** For what has to happen while the screen is off, too. */
export const backgroundClock: Clock = BackgroundTimer ? clockOf(BackgroundTimer) : systemClock;
