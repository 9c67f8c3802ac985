import { useState } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';

interface AvatarProps {
  /** Empty if the user has no picture. */
  url: string;
  size: number;
}

/** Shows the user's picture, or a default icon if there is none or it can't be loaded. */
export function Avatar({ url, size }: AvatarProps) {
  const { imageTheme, colorTheme } = useDynamicsContext().theme.theme;
  const [failedUrl, setFailedUrl] = useState('');
  const imageStyle = { width: size, height: size, backgroundColor: colorTheme.flatListItemBackGroundColor };
  const source = url && url !== failedUrl ? { uri: url } : imageTheme.userIcon;
  return <Image source={source} onError={() => setFailedUrl(url)} style={[styles.round, imageStyle]} />;
}

const styles = StyleSheet.create({ round: { borderRadius: 999 } });
