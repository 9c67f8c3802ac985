import type { TextStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface LinkTextProps {
  children: string;
  onPress?: () => void;
}

/** Keeps two links that stand one above the other apart under a finger. */
export const LINK_LINE_HEIGHT = 28;

const linkStyle = {
  textDecorationLine: 'underline',
  lineHeight: LINK_LINE_HEIGHT,
  paddingVertical: 15,
  // Browsers would underline the blank at the end of a line, too.
  whiteSpace: 'pre-line',
} as TextStyle;

/** A link within a sentence. In browsers it can be tapped a little above and below. */
export function LinkText({ children, onPress }: LinkTextProps) {
  const { textTitle1 } = useDynamicsContext().theme.theme.textTheme;
  return (
    <Text accessibilityRole="link" style={[textTitle1, linkStyle]} onPress={onPress}>
      {children}
    </Text>
  );
}
