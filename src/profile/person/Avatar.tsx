import { useState } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';

interface AvatarProps {
  /** Empty while the user has no picture. */
  url: string;
  size: number;
}

export function Avatar({ url, size }: AvatarProps) {
  const { imageTheme, colorTheme } = useDynamicsContext().theme.theme;
  const [deadUrl, setDeadUrl] = useState('');
  const look = { width: size, height: size, backgroundColor: colorTheme.flatListItemBackGroundColor };
  const source = url && url !== deadUrl ? { uri: url } : imageTheme.userIcon;
  return <Image source={source} onError={() => setDeadUrl(url)} style={[styles.round, look]} />;
}

const styles = StyleSheet.create({ round: { borderRadius: 999 } });
