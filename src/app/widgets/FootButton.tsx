import { type ReactNode, useEffect, useState } from 'react';
import { type ImageSourcePropType, Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { phone } from '../../platform/phone';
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
    <FootPlace>
      <PillButton
        text={text}
        icon={icon}
        textStyle={textTheme.buttonTitle}
        color={disabled ? colorTheme.buttonBackgroundColor : colorTheme.accentColor}
        disabled={disabled}
        onPress={onPress}
      />
    </FootPlace>
  );
}

const gap = 12;
/** From the screen's lower edge, what the phone itself needs there included. */
const edgeGap = phone.kind === 'ios' ? 24 : 48;

/** Where such a button stands, for what takes its place. */
export function FootPlace({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  const paddingBottom = useKeyboardShown() ? gap : Math.max(edgeGap - bottom, 0);
  return <View style={[styles.place, { paddingBottom }]}>{children}</View>;
}

function useKeyboardShown(): boolean {
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', () => setShown(true)),
      Keyboard.addListener('keyboardDidHide', () => setShown(false)),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, []);
  return isShown;
}

const styles = StyleSheet.create({
  place: { flexDirection: 'row', paddingHorizontal: 24, paddingTop: gap },
});
