import type { Animated } from 'react-native';

type Way = Animated.Value | Animated.AnimatedInterpolation<number>;

/** Ways for a view to come and go, by name. Each turns the way from 0 to 1 into a style. */
export const viewAnimations = {
  bounceIn: (way: Way) => ({
    opacity: way.interpolate({ inputRange: [0, 0.4, 1], outputRange: [0, 1, 1] }),
    transform: [
      { scale: way.interpolate({ inputRange: [0, 0.4, 0.7, 1], outputRange: [0.4, 1.08, 0.97, 1] }) },
    ],
  }),
  pulse: (way: Way) => ({
    transform: [{ scale: way.interpolate({ inputRange: [0, 0.5, 1], outputRange: [1, 1.05, 1] }) }],
  }),
  fadeOut: (way: Way) => ({
    opacity: way.interpolate({ inputRange: [0, 1], outputRange: [1, 0] }),
  }),
};

export type ViewAnimation = keyof typeof viewAnimations;
