/*
 * Places the tinted time on a thumbnail, with size and offsets from the style's `outThumbnail`
 * list. It's positioned absolutely, so the parent must hold the picture and set the bounds.
 */
import { Image } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { CustomDialItem } from '../../platform/DataCache';
import { getTimeStyles } from './styleTables';

/** Shows the time on a small preview of the custom watch face. */
export function TimeOverlay({ pid, design }: { pid: string; design: CustomDialItem }) {
  const images = useDynamicsContext().theme.theme.imageTheme;
  // Indexed by style, and used for both model groups.
  const timeImages = [
    images.deviceDialWatchTextStyleIcon1,
    images.deviceDialWatchTextStyleIcon2,
    images.deviceDialWatchTextStyleIcon3,
    images.deviceDialWatchTextStyleIcon4,
    images.deviceDialWatchTextStyleIcon5,
  ];
  // The style is looked up first, then the position within it. If either is absent, nothing is
  // drawn.
  const thumbnail = getTimeStyles(pid)[design.defaultSelectIndex]?.outThumbnail[design.textPositionIndex];
  if (!thumbnail) return null;
  const { width, height, marinTop: top, marginLeft: left } = thumbnail;
  return (
    <Image
      source={timeImages[design.defaultSelectIndex]}
      tintColor={design.colorItem.color}
      resizeMode="contain"
      style={{ position: 'absolute', width, height, top, left }}
    />
  );
}
