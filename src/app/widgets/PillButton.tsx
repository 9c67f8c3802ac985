import { Pressable, StyleSheet, type TextStyle } from 'react-native';
import { Text } from './Text';

interface PillButtonProps {
  text: string;
  textStyle: TextStyle;
  color: string;
  disabled?: boolean;
  onPress?: () => void;
}

/** Fills the row that it stands in, or shares it with others. */
export function PillButton({ text, textStyle, color, disabled, onPress }: PillButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, { backgroundColor: color }, pressed && styles.pressed]}
    >
      <Text style={[textStyle, styles.label]}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    height: 52,
    borderRadius: 28,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.6 },
  label: { maxWidth: '100%', textAlign: 'center', textTransform: 'uppercase' },
});
