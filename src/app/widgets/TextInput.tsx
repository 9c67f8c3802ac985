import type { Ref } from 'react';
import { type TextInputProps, TextInput as ToolkitTextInput } from 'react-native';
import { defaultText } from '../context/typography';

export type TextInputHandle = ToolkitTextInput;

/** A browser would draw its square frame into our round fields; the caret shows well enough where one types. */
const withoutFrame = { outlineStyle: 'solid', outlineWidth: 0 } as const;

/** Every text field of the app: in the language's own family, and never scaled by the phone. */
export function TextInput({ style, ...props }: TextInputProps & { ref?: Ref<TextInputHandle> }) {
  return <ToolkitTextInput allowFontScaling={false} {...props} style={[defaultText, withoutFrame, style]} />;
}
