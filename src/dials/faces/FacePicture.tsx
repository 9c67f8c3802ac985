/*
 * Draws a preview cut to the outline of the watch, with the time on top if `look` is given. The
 * caller sets the size, `pid` selects the corners, and the theme's divider color fills the border
 * and the area behind the picture.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { CustomDialItem } from '../../platform/DataCache';
import { TimeOverlay } from '../custom/TimeOverlay';
import type { DialItem } from './DialItem';
import { isSecondModel } from './faceRecords';
import { ImageUtils } from './ImageUtils';

interface FacePictureProps {
  icon: DialItem['icon'];
  /** Of the watch: one model is round. */
  pid: string;
  width: number;
  height: number;
  /** For the picture face: how the time looks on it. */
  look?: CustomDialItem;
}

/** A preview in the shape of the watch. */
export function FacePicture({ icon, pid, width, height, look }: FacePictureProps) {
  const { dividerColor } = useDynamicsContext().theme.theme.colorTheme;
  // Half the height makes a circle only if width and height are equal. Otherwise the corners scale
  // with the height: 104 gives a radius of 20.8.
  const shape = { width, height, borderRadius: isSecondModel(pid) ? height / 2 : 0.2 * height };
  // A text is a URL and has to be wrapped as `uri`; one of the app's images is passed on
  // unchanged.
  const source = typeof icon === 'string' ? { uri: ImageUtils._dealWithImageUrl(icon) } : icon;
  return (
    <View style={[styles.frame, shape, { borderColor: dividerColor, backgroundColor: dividerColor }]}>
      <Image source={source} resizeMode="cover" style={styles.picture} />
      {look && <TimeOverlay pid={pid} look={look} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { borderWidth: 2, overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
});
