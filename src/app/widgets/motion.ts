import { AccessibilityInfo } from 'react-native';
import { isBrowser } from './isBrowser';

const browserWish = isBrowser ? window.matchMedia?.('(prefers-reduced-motion: reduce)') : undefined;
let phoneWish = false;

if (!isBrowser) {
  const follow = (isWished: boolean) => {
    phoneWish = isWished;
  };
  AccessibilityInfo.isReduceMotionEnabled().then(follow, () => {});
  AccessibilityInfo.addEventListener('reduceMotionChanged', follow);
}

/** Whether the user wants nothing to slide. It may still fade. */
export const isMotionReduced = (): boolean => browserWish?.matches ?? phoneWish;

/** How long something may slide that usually takes so long. */
export const getSlideDuration = (duration: number): number => (isMotionReduced() ? 0 : duration);
