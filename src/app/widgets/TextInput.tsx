import type { Ref } from 'react';
import { type TextInputProps, TextInput as ToolkitTextInput } from 'react-native';
import { defaultText } from '../context/typography';

export type TextInputHandle = ToolkitTextInput;

/** Every text field of the app: in the language's own family, and never scaled by the phone. */
export function TextInput({ style, ...props }: TextInputProps & { ref?: Ref<TextInputHandle> }) {
  return <ToolkitTextInput allowFontScaling={false} {...props} style={[defaultText, style]} />;
}
