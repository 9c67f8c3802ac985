import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { FontSize, FontWeight } from '../theme/enumerations';
import { Text } from './Text';

export interface RadioButtonAboutProps {
  isChecked: boolean;
  /** Whether to show the box as unchecked. Taps are still reported. */
  disabled?: boolean;
  identifier: string;
  title?: string;
  /** For screen readers, if there is no title. */
  accessibilityLabel?: string;
  onPress: (identifier: string, isChecked: boolean) => void;
}

/** Shows a round checkbox. Users can tap only the box, not its title. */
export function RadioButtonAbout(props: RadioButtonAboutProps) {
  const { isChecked, disabled, identifier, title, accessibilityLabel = title, onPress } = props;
  const { imageTheme } = useDynamicsContext().theme.theme;
  const icon =
    isChecked && !disabled
      ? imageTheme.flatListItemSelectedRoundIcon
      : imageTheme.flatListItemUnSelectedRoundIcon;
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="checkbox"
        aria-checked={isChecked}
        accessibilityLabel={accessibilityLabel}
        onPress={() => onPress(identifier, !isChecked)}
        style={styles.touchArea}
      >
        <Image source={icon} style={styles.icon} />
      </Pressable>
      {title ? <Text style={styles.title}>{title}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  // Large enough for a finger. The negative margin keeps the layout as if only the box were there.
  touchArea: { width: 44, height: 44, margin: -14, alignItems: 'center', justifyContent: 'center' },
  icon: { width: 16, height: 16 },
  title: {
    marginLeft: 12,
    fontSize: FontSize.size_18,
    fontWeight: FontWeight.FontWeight_600,
    color: '#333333',
  },
});
