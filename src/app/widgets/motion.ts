import { AccessibilityInfo } from 'react-native';
import { isBrowser } from './isBrowser';

const browserMotionQuery = isBrowser ? window.matchMedia?.('(prefers-reduced-motion: reduce)') : undefined;
let isReducedOnPhone = false;

if (!isBrowser) {
  const updateSetting = (isReduced: boolean) => {
    isReducedOnPhone = isReduced;
  };
  AccessibilityInfo.isReduceMotionEnabled().then(updateSetting, () => {});
  AccessibilityInfo.addEventListener('reduceMotionChanged', updateSetting);
}

/** Whether the user wants nothing to slide. It may still fade. */
export const isMotionReduced = (): boolean => browserMotionQuery?.matches ?? isReducedOnPhone;

/** How long something may slide that usually takes so long. */
export const getSlideDuration = (duration: number): number => (isMotionReduced() ? 0 : duration);
