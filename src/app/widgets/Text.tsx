import type { Ref } from 'react';
import { type TextProps, Text as ToolkitText } from 'react-native';
import { defaultText } from '../context/typography';

/** Every text of the app: in the language's own family, and never scaled by the phone. */
export function Text({ style, ...props }: TextProps & { ref?: Ref<ToolkitText> }) {
  return <ToolkitText allowFontScaling={false} {...props} style={[defaultText, style]} />;
}
