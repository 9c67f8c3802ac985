import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import type { CustomDialItem } from '../../platform/DataCache';
import type { DialItem } from './DialItem';
import { WatchFaceImage } from './WatchFaceImage';

interface WatchFaceTileProps {
  face: DialItem;
  pid: string;
  width: number;
  height: number;
  /** Design of the time. Only set for custom watch faces. */
  design?: CustomDialItem;
  /** Whether the watch shows this watch face. */
  isActive?: boolean;
  onPress: () => void;
}

/** Shows a watch face and its name as a button. */
export function WatchFaceTile({ face, pid, width, height, design, isActive, onPress }: WatchFaceTileProps) {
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
        <WatchFaceImage icon={face.icon} {...{ pid, width, height, design }} />
        {isActive && <Image source={imageTheme.deviceDialWatchCurrentSelectIcon} style={styles.activeIcon} />}
      </View>
      <View style={styles.nameBox}>
        <Text numberOfLines={2} style={[textTheme.textTitle1, styles.name]}>
          {face.dialName}
        </Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  activeIcon: { position: 'absolute', right: 5, bottom: 5, width: 30, height: 30, borderRadius: 15 },
  // A long name may be a little wider than the watch face.
  nameBox: { marginTop: 8, marginHorizontal: -8 },
  name: { textAlign: 'center' },
});
