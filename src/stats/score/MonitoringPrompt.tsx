/*
 * Renders a card with a message and one button, and leaves everything that follows a press to the
 * caller's `onConfirm`. The component keeps no state: it neither disables the button nor hides
 * itself, so a second press calls `onConfirm` again, and the card stays until the caller stops
 * rendering it.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';

/** Asks the user to turn on continuous monitoring of the heart rate. */
export function MonitoringPrompt({ onConfirm }: { onConfirm: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
      <Text style={[textTheme.textTitle1, styles.text]}>{strings('turn_on_contiunous_monitoring')}</Text>
      <Pressable
        accessibilityRole="button"
        onPress={onConfirm}
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: colorTheme.vitalityViewButtonBgColor },
          pressed && styles.pressed,
        ]}
      >
        <Text style={[textTheme.textTitle1, styles.label]}>{strings('imagePiker_permissionOk')}</Text>
      </Pressable>
    </View>
  );
}

/**
 * `flex: 1` gives the text the width that the button leaves, so a long translation wraps instead
 * of pushing the button out of the row.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: 20,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  text: { flex: 1 },
  button: { minWidth: 64, minHeight: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  label: { color: '#FFFFFF' },
});
