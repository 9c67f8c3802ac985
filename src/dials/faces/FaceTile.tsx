/*
 * Combines a preview, a mark for the face in use and the name into one button. The picture is
 * drawn by `FacePicture`, which receives the size, `pid` and `look` unchanged. The tile keeps no
 * state, so the caller decides which face is active and what a press does.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import type { CustomDialItem } from '../../platform/DataCache';
import type { DialItem } from './DialItem';
import { FacePicture } from './FacePicture';

interface FaceTileProps {
  face: DialItem;
  /**
   * Determines the shape of the picture. `face.pid` isn't used for it, and is empty for faces from
   * `getBuiltInFaces`.
   */
  pid: string;
  width: number;
  /**
   * Applies to the picture only. The tile is taller, because the name and its margin come below.
   */
  height: number;
  /** For the picture face: how the time looks on it. */
  look?: CustomDialItem;
  /** The watch shows it. */
  isActive?: boolean;
  onPress: () => void;
}

/** A face with its name, to tap. */
export function FaceTile({ face, pid, width, height, look, isActive, onPress }: FaceTileProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme } = theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isActive ? `${face.dialName}, ${language.strings('current_dial')}` : face.dialName}
      onPress={onPress}
      style={({ pressed }) => [{ width }, pressed && styles.pressed]}
    >
      <View>
        <FacePicture icon={face.icon} {...{ pid, width, height, look }} />
        {isActive && <Image source={imageTheme.deviceDialWatchCurrentSelectIcon} style={styles.mark} />}
      </View>
      <Text numberOfLines={1} style={[textTheme.textTitle1, styles.name]}>
        {face.dialName}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  mark: { position: 'absolute', right: 5, bottom: 5, width: 30, height: 30, borderRadius: 15 },
  name: { marginTop: 8, textAlign: 'center' },
});
