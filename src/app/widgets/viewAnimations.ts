/*
 * Maps a progress value to opacity and scale through interpolation, so a view only has to drive
 * one number.
 */
import type { Animated } from 'react-native';

type AnimatedProgress = Animated.Value | Animated.AnimatedInterpolation<number>;

/** Animations for views that appear or disappear. Each converts the progress from 0 to 1 into a style. */
export const viewAnimations = {
  // Fully opaque at 0.4, when the scale overshoots to 1.08. It then dips to 0.97 before it settles
  // at 1.
  bounceIn: (progress: AnimatedProgress) => ({
    opacity: progress.interpolate({ inputRange: [0, 0.4, 1], outputRange: [0, 1, 1] }),
    transform: [
      { scale: progress.interpolate({ inputRange: [0, 0.4, 0.7, 1], outputRange: [0.4, 1.08, 0.97, 1] }) },
    ],
  }),
  // Ends at the scale it started with, so repeating it causes no jump.
  pulse: (progress: AnimatedProgress) => ({
    transform: [{ scale: progress.interpolate({ inputRange: [0, 0.5, 1], outputRange: [1, 1.05, 1] }) }],
  }),
  fadeOut: (progress: AnimatedProgress) => ({
    opacity: progress.interpolate({ inputRange: [0, 1], outputRange: [1, 0] }),
  }),
};

export type ViewAnimation = keyof typeof viewAnimations;
