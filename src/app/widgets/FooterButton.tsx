import { type ReactNode, useEffect, useState } from 'react';
import { type ImageSourcePropType, Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { phone } from '../../platform/phone';
import { useDynamicsContext } from '../context/dynamics';
import { PillButton } from './PillButton';

interface FooterButtonProps {
  text: string;
  icon?: ImageSourcePropType;
  /** Set this while required input is missing. The button is then grey. */
  disabled?: boolean;
  onPress: () => void;
}

/** Shows the main action of a screen in its footer. Pass it to `Page` as `footer`. */
export function FooterButton({ text, icon, disabled, onPress }: FooterButtonProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <Footer>
      <PillButton
        text={text}
        icon={icon}
        textStyle={textTheme.buttonTitle}
        color={disabled ? colorTheme.buttonBackgroundColor : colorTheme.accentColor}
        disabled={disabled}
        onPress={onPress}
      />
    </Footer>
  );
}

const GAP = 12;
/** Minimum distance from the lower edge of the screen, including the area that the phone itself needs. */
const MIN_BOTTOM_MARGIN = phone.os === 'ios' ? 24 : 48;

/** Lays out the footer. Use this for content other than a `FooterButton`. */
export function Footer({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  const paddingBottom = useIsKeyboardVisible() ? GAP : Math.max(MIN_BOTTOM_MARGIN - bottom, 0);
  return <View style={[styles.container, { paddingBottom }]}>{children}</View>;
}

function useIsKeyboardVisible(): boolean {
  const [isVisible, setVisible] = useState(false);
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', () => setVisible(true)),
      Keyboard.addListener('keyboardDidHide', () => setVisible(false)),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, []);
  return isVisible;
}

const styles = StyleSheet.create({
  container: { flexDirection: 'row', paddingHorizontal: 24, paddingTop: GAP },
});
