import { type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { PillButton } from './PillButton';

interface FootButtonProps {
  text: string;
  icon?: ImageSourcePropType;
  /** Grey and without effect, as long as something is missing. */
  disabled?: boolean;
  onPress: () => void;
}

/** What a page is there for, at its foot: see `Page`. */
export function FootButton({ text, icon, disabled, onPress }: FootButtonProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={styles.place}>
      <PillButton
        text={text}
        icon={icon}
        textStyle={textTheme.buttonTitle}
        color={disabled ? colorTheme.buttonBackgroundColor : colorTheme.accentColor}
        disabled={disabled}
        onPress={onPress}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flexDirection: 'row', paddingHorizontal: 20, paddingVertical: 12 },
});
