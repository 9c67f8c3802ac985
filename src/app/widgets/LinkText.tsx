import type { TextStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface LinkTextProps {
  children: string;
  onPress?: () => void;
}

/** Browsers would underline the blank at the end of a line, too. */
const underlined = { textDecorationLine: 'underline', whiteSpace: 'pre-line' } as TextStyle;

/** A link within a sentence. */
export function LinkText({ children, onPress }: LinkTextProps) {
  const { textTitle1 } = useDynamicsContext().theme.theme.textTheme;
  return (
    <Text accessibilityRole="link" style={[textTitle1, underlined]} onPress={onPress}>
      {children}
    </Text>
  );
}
