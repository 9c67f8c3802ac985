import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { TextInput as ToolkitTextInput, type TextInputProps as ToolkitTextInputProps } from 'react-native';
import { defaultText } from '../context/typography';
import { isBrowser } from './isBrowser';

export interface TextInputProps extends ToolkitTextInputProps {
  /** For a field whose `onChangeText` alters or refuses what is typed. */
  hasInputFilter?: boolean;
}

/** A browser would draw its square frame into our round fields; the caret shows well enough where one types. */
const noOutline = { outlineStyle: 'solid', outlineWidth: 0 } as const;

/** Every text field of the app: in the language's own family, and never scaled by the phone. */
export function TextInput({ style, hasInputFilter, ...props }: TextInputProps) {
  const Input = hasInputFilter && isBrowser ? FilteredInput : ToolkitTextInput;
  return <Input allowFontScaling={false} {...props} style={[defaultText, noOutline, style]} />;
}

/** The field that has a phone's keyboard. */
export const getFocusedField = () => ToolkitTextInput.State.currentlyFocusedInput();

/**
 * An input method writes letters at first that the finished word won't have: `onChangeText` hears of the text when it
 * has ended. Phones tell of no such end.
 */
function FilteredInput({ value, onChangeText, ...props }: ToolkitTextInputProps) {
  const inputRef = useRef<ToolkitTextInput>(null);
  const [composingText, setComposingText] = useState<string>();
  const commitText = (input: HTMLInputElement) => {
    setComposingText(undefined);
    onChangeText?.(input.value);
    restoreCaret(input);
  };
  const finishComposing = useEffectEvent(commitText);

  useEffect(() => {
    const input = inputRef.current as unknown as HTMLInputElement;
    // No change follows it, and the toolkit hands it on to nobody.
    const handleCompositionEnd = () => finishComposing(input);
    input.addEventListener('compositionend', handleCompositionEnd);
    return () => input.removeEventListener('compositionend', handleCompositionEnd);
  }, []);

  return (
    <ToolkitTextInput
      {...props}
      ref={inputRef}
      value={composingText ?? value}
      onChange={({ nativeEvent, target }) => {
        if ((nativeEvent as unknown as InputEvent).isComposing) setComposingText(nativeEvent.text);
        else commitText(target as unknown as HTMLInputElement);
      }}
    />
  );
}

/** A browser throws it to the end of a text that is not the typed one. */
function restoreCaret(input: HTMLInputElement): void {
  const { value: typedText, selectionEnd } = input;
  queueMicrotask(() => {
    if (input.value === typedText || selectionEnd === null) return;
    const caret = Math.max(0, selectionEnd + input.value.length - typedText.length);
    input.setSelectionRange(caret, caret);
  });
}
