import { type TextProps, Text as ToolkitText } from 'react-native';
import { defaultText } from '../context/typography';

/** Every text of the app: in the language's own family, and never scaled by the phone. */
export function Text({ style, ...props }: TextProps) {
  return <ToolkitText allowFontScaling={false} {...props} style={[defaultText, style]} />;
}
