import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { TextInput as ToolkitTextInput, type TextInputProps as ToolkitTextInputProps } from 'react-native';
import { defaultText } from '../context/typography';
import { isBrowser } from './isBrowser';

export interface TextInputProps extends ToolkitTextInputProps {
  /** For a field whose `onChangeText` alters or refuses what is typed. */
  isFiltered?: boolean;
}

/** A browser would draw its square frame into our round fields; the caret shows well enough where one types. */
const withoutFrame = { outlineStyle: 'solid', outlineWidth: 0 } as const;

/** Every text field of the app: in the language's own family, and never scaled by the phone. */
export function TextInput({ style, isFiltered, ...props }: TextInputProps) {
  const Input = isFiltered && isBrowser ? FilteredInput : ToolkitTextInput;
  return <Input allowFontScaling={false} {...props} style={[defaultText, withoutFrame, style]} />;
}

/** The field that has a phone's keyboard. */
export const fieldWithKeyboard = () => ToolkitTextInput.State.currentlyFocusedInput();

/**
 * An input method writes letters at first that the finished word won't have: `onChangeText` hears of the text when it
 * has ended. Phones tell of no such end.
 */
function FilteredInput({ value, onChangeText, ...props }: ToolkitTextInputProps) {
  const field = useRef<ToolkitTextInput>(null);
  const [unfinished, setUnfinished] = useState<string>();
  const take = (input: HTMLInputElement) => {
    setUnfinished(undefined);
    onChangeText?.(input.value);
    keepCaret(input);
  };
  const finish = useEffectEvent(take);

  useEffect(() => {
    const input = field.current as unknown as HTMLInputElement;
    // No change follows it, and the toolkit hands it on to nobody.
    const end = () => finish(input);
    input.addEventListener('compositionend', end);
    return () => input.removeEventListener('compositionend', end);
  }, []);

  return (
    <ToolkitTextInput
      {...props}
      ref={field}
      value={unfinished ?? value}
      onChange={({ nativeEvent, target }) => {
        if ((nativeEvent as unknown as InputEvent).isComposing) setUnfinished(nativeEvent.text);
        else take(target as unknown as HTMLInputElement);
      }}
    />
  );
}

/** A browser throws it to the end of a text that is not the typed one. */
function keepCaret(input: HTMLInputElement): void {
  const { value: typed, selectionEnd } = input;
  queueMicrotask(() => {
    if (input.value === typed || selectionEnd === null) return;
    const caret = Math.max(0, selectionEnd + input.value.length - typed.length);
    input.setSelectionRange(caret, caret);
  });
}
