import type { Ref } from 'react';
import { Text as NativeText, type TextProps } from 'react-native';
import { addSoftHyphens } from '../../i18n/softHyphens';
import { defaultText } from '../context/typography';
import { joinSmallKana } from './joinSmallKana';

/**
 * Shows a text. Use this instead of React Native's component: it sets the language's font, ignores the phone's font
 * scaling, and hyphenates long words.
 */
export function Text({ style, children, ...props }: TextProps & { ref?: Ref<NativeText> }) {
  const hyphenatedChildren = typeof children === 'string' ? addSoftHyphens(children) : children;
  return (
    <NativeText
      allowFontScaling={false}
      // Otherwise Android ignores soft hyphens.
      android_hyphenationFrequency={hyphenatedChildren === children ? undefined : 'normal'}
      {...props}
      style={[defaultText, style]}
    >
      {typeof hyphenatedChildren === 'string' ? joinSmallKana(hyphenatedChildren) : hyphenatedChildren}
    </NativeText>
  );
}
