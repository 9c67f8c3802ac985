/*
 * Draws an empty watch as a background and centers a clipped display on it, in which the children
 * appear. The model selects both the background image and the measurements, so the two have to be
 * changed together.
 */
import type { ReactNode } from 'react';
import { ImageBackground, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { getEmptyWatchImage } from './faceRecords';

/** Size and shape of the display in `WatchFrame`, by watch model. */
const DISPLAY_STYLES = {
  first: { width: 144, height: 170, borderRadius: 40, frame: { width: 165, height: 187 } },
  second: { width: 182, height: 182, borderRadius: 91, frame: { width: 192, height: 192 } },
};

/**
 * The result also contains the outer size as `frame`, which has to be taken out before the rest is
 * used as a style.
 */
export function getDisplayStyle(pid: string) {
  return isSecondWatchModel(pid) ? DISPLAY_STYLES.second : DISPLAY_STYLES.first;
}

/** Shows a watch from the front, with `children` on its display. */
export function WatchFrame({ pid, children }: { pid: string; children: ReactNode }) {
  const { theme } = useDynamicsContext();
  // The first model leaves (165 - 144) / 2 = 10.5 at the left and right of the display, the second
  // (192 - 182) / 2 = 5.
  const { frame, ...display } = getDisplayStyle(pid);
  return (
    <ImageBackground source={getEmptyWatchImage(pid, { theme })} style={[styles.frame, frame]}>
      <View style={[styles.display, display]}>{children}</View>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  frame: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
  display: { overflow: 'hidden' },
});
