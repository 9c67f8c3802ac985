import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import type { CustomDialItem } from '../../platform/DataCache';
import { WatchFrame } from '../faces/WatchFrame';
import { getPreviewMargins } from './getPreviewMargins';
import { getTimeStyles } from './styleTables';

interface CustomFacePreviewProps {
  pid: string;
  imageUri: string | undefined;
  design: CustomDialItem;
}

/** Shows a watch with the custom watch face. */
export function CustomFacePreview({ pid, imageUri, design }: CustomFacePreviewProps) {
  const images = useDynamicsContext().theme.theme.imageTheme;
  // The two model groups have their own images, four for the second model and five otherwise. An
  // entry's place in the list is the style index, so reordering it would pair an image with
  // another style's size.
  const timeImages = isSecondWatchModel(pid)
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
  // An index beyond the table gives undefined. The time is then left out, while the picture and
  // the frame still show.
  const timeStyle = getTimeStyles(pid)[design.defaultSelectIndex];
  // The margins become `left` and `top` of an absolutely positioned image, so they count from the
  // top left corner of its parent.
  const { leftMargin: left, topMargin: top } = getPreviewMargins(
    pid,
    design.defaultSelectIndex,
    design.textPositionIndex,
  );
  return (
    <WatchFrame pid={pid}>
      <Image
        source={imageUri ? { uri: imageUri } : images.deviceDialWatchCustomBlackIcon}
        resizeMode="cover"
        style={styles.image}
      />
      {timeStyle && (
        <Image
          source={timeImages[design.defaultSelectIndex]}
          tintColor={design.colorItem.color}
          resizeMode="contain"
          style={[styles.time, { left, top, width: timeStyle.showWidth, height: timeStyle.showHeight }]}
        />
      )}
    </WatchFrame>
  );
}

const styles = StyleSheet.create({
  image: { width: '100%', height: '100%' },
  time: { position: 'absolute' },
});
