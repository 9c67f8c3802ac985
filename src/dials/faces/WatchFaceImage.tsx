import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import type { CustomDialItem } from '../../platform/DataCache';
import { TimeOverlay } from '../custom/TimeOverlay';
import type { DialItem } from './DialItem';
import { ImageUtils } from './ImageUtils';

interface WatchFaceImageProps {
  icon: DialItem['icon'];
  /** The watch model, which determines whether the image is round. */
  pid: string;
  width: number;
  height: number;
  /** Design of the time. Only set for custom watch faces. */
  design?: CustomDialItem;
}

/** Shows a watch face in the shape of the watch. */
export function WatchFaceImage({ icon, pid, width, height, design }: WatchFaceImageProps) {
  const { dividerColor } = useDynamicsContext().theme.theme.colorTheme;
  const shapeStyle = { width, height, borderRadius: isSecondWatchModel(pid) ? height / 2 : 0.2 * height };
  const source = typeof icon === 'string' ? { uri: ImageUtils._dealWithImageUrl(icon) } : icon;
  return (
    <View style={[styles.frame, shapeStyle, { borderColor: dividerColor, backgroundColor: dividerColor }]}>
      <Image source={source} resizeMode="cover" style={styles.image} />
      {design && <TimeOverlay pid={pid} design={design} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { borderWidth: 2, overflow: 'hidden' },
  image: { width: '100%', height: '100%' },
});
