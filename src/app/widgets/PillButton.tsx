/*
 * Draws a pressable pill with the text style and colour that its caller passes in; it doesn't read
 * the theme itself.
 */
import { Image, type ImageSourcePropType, Pressable, StyleSheet, type TextStyle } from 'react-native';
import { Text } from './Text';

interface PillButtonProps {
  text: string;
  textStyle: TextStyle;
  color: string;
  /** Icon before the text. */
  icon?: ImageSourcePropType;
  /**
   * Only blocks presses. The look stays the same, so callers pass another `color`, as
   * `FooterButton` does.
   */
  disabled?: boolean;
  height?: number;
  onPress?: () => void;
}

/** Shows a rounded button. It fills the row that contains it, or shares the row with others. */
export function PillButton(props: PillButtonProps) {
  const { text, textStyle, color, icon, disabled, height = 52, onPress } = props;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, { backgroundColor: color, height }, pressed && styles.pressed]}
    >
      {icon && <Image source={icon} style={styles.icon} />}
      <Text style={[textStyle, styles.label]}>{text}</Text>
    </Pressable>
  );
}

/**
 * `flexShrink` lets a long label narrow to the space beside the icon, instead of running past the
 * edge of the button.
 */
const styles = StyleSheet.create({
  button: {
    flex: 1,
    borderRadius: 28,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  icon: { width: 24, height: 24 },
  pressed: { opacity: 0.6 },
  label: { flexShrink: 1, textAlign: 'center', textTransform: 'uppercase' },
});
