import type { ReactNode } from 'react';
import { ImageBackground, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { emptyFace, isSecondModel } from './faceRecords';

/** The display of each model, as large as it is shown in `WatchFrame`. */
const DISPLAYS = {
  first: { width: 144, height: 170, borderRadius: 40, frame: { width: 165, height: 187 } },
  second: { width: 182, height: 182, borderRadius: 91, frame: { width: 192, height: 192 } },
};

export function displayOf(pid: string) {
  return isSecondModel(pid) ? DISPLAYS.second : DISPLAYS.first;
}

/** The watch from the front, with something on its display. */
export function WatchFrame({ pid, children }: { pid: string; children: ReactNode }) {
  const { theme } = useDynamicsContext();
  const { frame, ...display } = displayOf(pid);
  return (
    <ImageBackground source={emptyFace(pid, { theme })} style={[styles.frame, frame]}>
      <View style={[styles.display, display]}>{children}</View>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  frame: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
  display: { overflow: 'hidden' },
});
