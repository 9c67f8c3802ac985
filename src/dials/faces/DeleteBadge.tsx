/*
 * Draws a cross over the top right corner of its parent and reports a press through `onPress`; it
 * deletes nothing itself.
 */
import { Image, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';

/** Shows a delete button in the upper right corner of its parent. */
export function DeleteBadge({ name = '', onPress }: { name?: string; onPress: () => void }) {
  const { theme, language } = useDynamicsContext();
  // The name, if given, is added to the label, so that screen readers can tell several badges
  // apart, as in "Delete: Dawn".
  const label = language.strings('delete');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name ? `${label}: ${name}` : label}
      hitSlop={12}
      onPress={onPress}
      style={styles.badge}
    >
      <Image source={theme.theme.imageTheme.deviceDialWatchImageCloseIcon} style={styles.cross} />
    </Pressable>
  );
}

/**
 * `hitSlop` adds 12 to each side of the 20-wide cross, for a touch width of up to 44.
 */
const styles = StyleSheet.create({
  badge: { position: 'absolute', top: 0, right: 0 },
  cross: { width: 20, height: 20 },
});
