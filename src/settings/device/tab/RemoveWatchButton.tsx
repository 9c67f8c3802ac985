/*
 * Draws a themed, pill-shaped button with an icon and the translated `unbind_device` label. It
 * removes nothing itself: a press goes straight to the `onPress` of the parent, so any question to
 * the user has to come from there.
 */
import { Image, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Text } from '../../../app/widgets/Text';

export function RemoveWatchButton({ onPress }: { onPress: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colorTheme.flatListItemBackGroundColor },
        pressed && styles.pressed,
      ]}
    >
      <Image source={imageTheme.deviceUnbindDeviceIcon} style={styles.icon} />
      <Text style={[textTheme.buttonExitTitle, styles.uppercase]}>{language.strings('unbind_device')}</Text>
    </Pressable>
  );
}

/**
 * The radius of 28 is more than half of the height (52 / 2 = 26), so both ends are drawn as half
 * circles. Above a height of 56 they would become rounded corners.
 */
const styles = StyleSheet.create({
  button: {
    height: 52,
    marginHorizontal: 20,
    borderRadius: 28,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  icon: { width: 24, height: 24 },
  uppercase: { textTransform: 'uppercase' },
  pressed: { opacity: 0.6 },
});
