/*
 * Draws the wide, rounded button of the account forms in the colors of the current theme. The main
 * button of a form gets the accent color, and other buttons share the background of the input
 * fields.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { Text } from '../app/widgets/Text';

interface AccountButtonProps {
  title: string;
  /**
   * Without a handler the button is disabled but looks the same. `AppleButton` uses this until the
   * agreement has been accepted.
   */
  onPress?: () => void;
  /** Shown before the title. */
  icon?: ReactNode;
  /** Whether this is the main button of the form. */
  isPrimary?: boolean;
}

export function AccountButton({ title, onPress, icon, isPrimary = false }: AccountButtonProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: isPrimary ? colorTheme.accentColor : colorTheme.inputBackgroundColor },
        pressed && styles.pressed,
      ]}
    >
      {icon}
      <Text style={[isPrimary ? textTheme.buttonTitle : textTheme.flatListItemTitle, styles.title]}>
        {title}
      </Text>
    </Pressable>
  );
}

/**
 * `minHeight` instead of a fixed height lets the button grow when a long title wraps.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: 52,
    borderRadius: 26,
    paddingVertical: 8,
    paddingHorizontal: 20,
    marginTop: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
  },
  title: { flexShrink: 1, textAlign: 'center' },
  pressed: { opacity: 0.6 },
});
