/*
 * Renders one found watch as a pressable square with its icon above its title. It keeps no state:
 * the icon is chosen from `pid` and the current image theme, and a press goes straight to the
 * caller's `onPress`.
 */
import { Image, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import type { AccountDeviceItem } from '../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../device/DeviceUtil';
import { WINDOW_WIDTH } from '../../platform/windowSize';

interface FoundWatchTileProps {
  watch: Pick<AccountDeviceItem, 'pid' | 'title'>;
  onPress: () => void;
}

/** Shows a watch that was found nearby. A tap adds it. */
export function FoundWatchTile({ watch, onPress }: FoundWatchTileProps) {
  const { colorTheme, imageTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        { backgroundColor: colorTheme.homeDeviceScanColor },
        pressed && styles.pressed,
      ]}
    >
      <Image
        source={DeviceUtil.getWatchIcon(watch.pid, imageTheme)}
        resizeMode="contain"
        style={styles.icon}
      />
      <Text style={[textTheme.textTitle1, styles.name]}>{watch.title}</Text>
    </Pressable>
  );
}

/**
 * Two tiles fill a row of the search sheet: 52 is the list's side padding of 20 twice plus its gap
 * of 12. A window 392 wide gives tiles of (392 - 52) / 2 = 170. A larger padding or gap there
 * without a change here would leave one tile per row.
 */
const tileWidth = (WINDOW_WIDTH - 52) / 2;

const styles = StyleSheet.create({
  tile: {
    width: tileWidth,
    minHeight: tileWidth,
    padding: 12,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
  },
  icon: { width: tileWidth * 0.55, height: tileWidth * 0.55 },
  name: { textAlign: 'center', textTransform: 'uppercase' },
  pressed: { opacity: 0.6 },
});
