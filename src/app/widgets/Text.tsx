import type { Ref } from 'react';
import { Text as NativeText, type TextProps } from 'react-native';
import { defaultText } from '../context/typography';

/**
 * Shows a text. Use this instead of React Native's component: it sets the language's font, and ignores the phone's font
 * scaling.
 */
export function Text({ style, ...props }: TextProps & { ref?: Ref<NativeText> }) {
  return <NativeText allowFontScaling={false} {...props} style={[defaultText, style]} />;
}
