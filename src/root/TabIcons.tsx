/*
 * Gives each tab an icon that switches between two theme images. The exported icons only choose
 * the image keys. TabImage then shows either a still image or, for the selected tab, one that
 * grows.
 */
import { useEffect, useState } from 'react';
import { Animated, Image, type ImageSourcePropType } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import type { ThemeImageKey } from '../app/theme/imageTheme';

interface TabIconProps {
  /**
   * Applies only while the tab isn't selected: the growing image has its own fixed range.
   */
  size?: number;
  /** Tint colour of the tab bar. Not used, because the images have their own colours. */
  color?: string;
  focused: boolean;
}

export type TabIcon = (props: TabIconProps) => React.ReactNode;

interface TabImageProps extends TabIconProps {
  focusedImage: ThemeImageKey;
  defaultImage: ThemeImageKey;
}

function TabImage({ focusedImage, defaultImage, size = 24, focused }: TabImageProps) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  if (focused) return <GrowingImage source={imageTheme[focusedImage]} />;
  return (
    <Image source={imageTheme[defaultImage]} resizeMode="contain" style={{ width: size, height: size }} />
  );
}

/** Grows to its full size when its tab is selected, and when the theme changes the image. */
function GrowingImage({ source }: { source: ImageSourcePropType }) {
  // The initialiser runs once, so all renders of this icon share one animated value.
  const [progress] = useState(() => new Animated.Value(0));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new image restarts the animation
  useEffect(() => {
    // Goes back to the start first. Otherwise, a new image would begin at the full size that the
    // previous one had reached.
    progress.setValue(0);
    // The native driver can't animate width and height, so JavaScript has to do it.
    const animation = Animated.timing(progress, { toValue: 1, duration: 500, useNativeDriver: false });
    animation.start();
    return () => animation.stop();
  }, [progress, source]);
  // Progress 0 gives 25, 0.5 gives 27.5 and 1 gives 30.
  const size = progress.interpolate({ inputRange: [0, 1], outputRange: [25, 30] });
  return <Animated.Image source={source} resizeMode="contain" style={{ width: size, height: size }} />;
}

export const HomeIcon: TabIcon = (props) => (
  <TabImage {...props} focusedImage="bottomNavHomeSelectIcon" defaultImage="bottomNavHomeDefaultIcon" />
);

export const ExeciseIcon: TabIcon = (props) => (
  <TabImage {...props} focusedImage="bottomNavSportSelectIcon" defaultImage="bottomNavSportDefaultIcon" />
);

export const DeviceIcon: TabIcon = (props) => (
  <TabImage {...props} focusedImage="bottomNavDeviceSelectIcon" defaultImage="bottomNavDeviceDefaultIcon" />
);

export const SettingIcon: TabIcon = (props) => (
  <TabImage {...props} focusedImage="bottomNavMineSelectIcon" defaultImage="bottomNavMineDefaultIcon" />
);
