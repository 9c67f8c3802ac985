/*
 * Shows a heading, a Bluetooth hint and a large picture that works as a button. Texts, styles and
 * the picture come from context, while the parent decides through onAdd what a press does. The
 * button has no visible text, so its accessibility label repeats the heading.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Text } from '../../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../../platform/windowSize';

export function AddFirstWatch({ onAdd }: { onAdd: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <View style={styles.page}>
      <Text accessibilityRole="header" style={[textTheme.addDeviceTitle, styles.title]}>
        {strings('add_device')}
      </Text>
      <Text style={textTheme.addDeviceStateTitle}>{strings('turnon_bluetooth')}</Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={strings('add_device')}
        onPress={onAdd}
        style={({ pressed }) => [styles.imageButton, pressed && styles.pressed]}
      >
        <Image source={imageTheme.deviceFindBgIcon} resizeMode="contain" style={styles.image} />
      </Pressable>
    </View>
  );
}

/**
 * The picture's size is calculated once, when the module loads. With a window 400 wide it is a 320
 * square: the page padding takes 20 on each side, and another 20 stay free around the picture.
 */
const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: 20, paddingTop: 24, gap: 8 },
  title: { textTransform: 'uppercase' },
  imageButton: { flex: 1, alignItems: 'center', justifyContent: 'center', marginBottom: 130 },
  image: { width: WINDOW_WIDTH - 80, height: WINDOW_WIDTH - 80 },
  pressed: { opacity: 0.8 },
});
