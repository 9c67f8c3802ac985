import { Image } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { CustomDialItem } from '../../platform/DataCache';
import { stylesOf } from './styleTables';

/** The time on the small preview of the picture face. */
export function TimeOverlay({ pid, look }: { pid: string; look: CustomDialItem }) {
  const images = useDynamicsContext().theme.theme.imageTheme;
  const pictures = [
    images.deviceDialWatchTextStyleIcon1,
    images.deviceDialWatchTextStyleIcon2,
    images.deviceDialWatchTextStyleIcon3,
    images.deviceDialWatchTextStyleIcon4,
    images.deviceDialWatchTextStyleIcon5,
  ];
  const place = stylesOf(pid)[look.defaultSelectIndex]?.outThumbnail[look.textPositionIndex];
  if (!place) return null;
  const { width, height, marinTop: top, marginLeft: left } = place;
  return (
    <Image
      source={pictures[look.defaultSelectIndex]}
      tintColor={look.colorItem.color}
      resizeMode="contain"
      style={{ position: 'absolute', width, height, top, left }}
    />
  );
}
