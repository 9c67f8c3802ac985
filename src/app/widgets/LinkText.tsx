import type { TextStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface LinkTextProps {
  children: string;
  onPress?: () => void;
}

/** Large enough for users to tap the right one of two links on adjacent lines. */
export const LINK_LINE_HEIGHT = 28;

const linkStyle = {
  textDecorationLine: 'underline',
  lineHeight: LINK_LINE_HEIGHT,
  paddingVertical: 15,
  // Otherwise browsers would underline the space at the end of a line, too.
  whiteSpace: 'pre-line',
} as TextStyle;

/** Shows a link within a sentence. In browsers, it also reacts to taps slightly above and below the text. */
export function LinkText({ children, onPress }: LinkTextProps) {
  const { textTitle1 } = useDynamicsContext().theme.theme.textTheme;
  return (
    <Text accessibilityRole="link" style={[textTitle1, linkStyle]} onPress={onPress}>
      {children}
    </Text>
  );
}
