import { useEffect, useState } from 'react';
import { Animated, Image, type ImageSourcePropType } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import type { PictureSlot } from '../app/theme/imageTheme';

interface TabIconProps {
  size?: number;
  /** The bar's tint. The pictures carry colours of their own. */
  color?: string;
  focused: boolean;
}

export type TabIcon = (props: TabIconProps) => React.ReactNode;

interface TabPictureProps extends TabIconProps {
  whileShown: PictureSlot;
  otherwise: PictureSlot;
}

function TabPicture({ whileShown, otherwise, size = 24, focused }: TabPictureProps) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  if (focused) return <GrowingPicture source={imageTheme[whileShown]} />;
  return <Image source={imageTheme[otherwise]} resizeMode="contain" style={{ width: size, height: size }} />;
}

/** Grows into place when its tab is chosen, and again when the theme brings another picture. */
function GrowingPicture({ source }: { source: ImageSourcePropType }) {
  const [progress] = useState(() => new Animated.Value(0));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another picture starts the growth anew
  useEffect(() => {
    progress.setValue(0);
    const growth = Animated.timing(progress, { toValue: 1, duration: 500, useNativeDriver: false });
    growth.start();
    return () => growth.stop();
  }, [progress, source]);
  const side = progress.interpolate({ inputRange: [0, 1], outputRange: [25, 30] });
  return <Animated.Image source={source} resizeMode="contain" style={{ width: side, height: side }} />;
}

export const HomeIcon: TabIcon = (props) => (
  <TabPicture {...props} whileShown="bottomNavHomeSelectIcon" otherwise="bottomNavHomeDefaultIcon" />
);

export const ExeciseIcon: TabIcon = (props) => (
  <TabPicture {...props} whileShown="bottomNavSportSelectIcon" otherwise="bottomNavSportDefaultIcon" />
);

export const DeviceIcon: TabIcon = (props) => (
  <TabPicture {...props} whileShown="bottomNavDeviceSelectIcon" otherwise="bottomNavDeviceDefaultIcon" />
);

export const SettingIcon: TabIcon = (props) => (
  <TabPicture {...props} whileShown="bottomNavMineSelectIcon" otherwise="bottomNavMineDefaultIcon" />
);
