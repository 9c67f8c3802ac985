import { AccessibilityInfo } from 'react-native';
import { isBrowser } from './isBrowser';

const browserMotionQuery = isBrowser ? window.matchMedia?.('(prefers-reduced-motion: reduce)') : undefined;
let isMotionReducedOnPhone = false;

if (!isBrowser) {
  const updateSetting = (isReduced: boolean) => {
    isMotionReducedOnPhone = isReduced;
  };
  AccessibilityInfo.isReduceMotionEnabled().then(updateSetting, () => {});
  AccessibilityInfo.addEventListener('reduceMotionChanged', updateSetting);
}

/** Whether the user has turned on reduced motion. Nothing should slide then, but things may still fade. */
export const isMotionReduced = (): boolean => browserMotionQuery?.matches ?? isMotionReducedOnPhone;

/** Returns the duration of a slide animation: the given one, or 0 if the user has turned on reduced motion. */
export const getSlideDuration = (duration: number): number => (isMotionReduced() ? 0 : duration);
