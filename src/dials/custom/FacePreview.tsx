/*
 * Layers the watch frame, the face's picture and the time in the chosen colour. `look` supplies
 * everything about the time: its style index selects image and size, and style and position
 * together select the margins. Without an address, undefined or empty, a black image takes the
 * place of the picture.
 */
import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { CustomDialItem } from '../../platform/DataCache';
import { isSecondModel } from '../faces/faceRecords';
import { WatchFrame } from '../faces/WatchFrame';
import { previewMargins } from './previewMargins';
import { stylesOf } from './styleTables';

interface FacePreviewProps {
  pid: string;
  /** The picture's address. */
  address: string | undefined;
  look: CustomDialItem;
}

/** The watch as it will look with the face. */
export function FacePreview({ pid, address, look }: FacePreviewProps) {
  const images = useDynamicsContext().theme.theme.imageTheme;
  // Ordered by style index, like the result of `stylesOf`. A new style needs an entry at the same
  // place in both, or the time would show with the wrong size or without an image.
  const texts = isSecondModel(pid)
    ? [
        images.deviceDialWatch2TextStyleIcon1,
        images.deviceDialWatch2TextStyleIcon2,
        images.deviceDialWatch2TextStyleIcon3,
        images.deviceDialWatch2TextStyleIcon4,
      ]
    : [
        images.deviceDialWatchTextStyleIcon1,
        images.deviceDialWatchTextStyleIcon2,
        images.deviceDialWatchTextStyleIcon3,
        images.deviceDialWatchTextStyleIcon4,
        images.deviceDialWatchTextStyleIcon5,
      ];
  // Undefined if the model has no style at this index, in which case only the time is omitted.
  const style = stylesOf(pid)[look.defaultSelectIndex];
  // Both indexes are passed because the offsets depend on the style as well as on the position
  // chosen within it.
  const { leftMargin: left, topMargin: top } = previewMargins(
    pid,
    look.defaultSelectIndex,
    look.textPositionIndex,
  );
  return (
    <WatchFrame pid={pid}>
      <Image
        source={address ? { uri: address } : images.deviceDialWatchCustomBlackIcon}
        resizeMode="cover"
        style={styles.picture}
      />
      {style && (
        <Image
          source={texts[look.defaultSelectIndex]}
          tintColor={look.colorItem.color}
          resizeMode="contain"
          style={[styles.time, { left, top, width: style.showWidth, height: style.showHeight }]}
        />
      )}
    </WatchFrame>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: '100%' },
  time: { position: 'absolute' },
});
