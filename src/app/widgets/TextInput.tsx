import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { TextInput as NativeTextInput, type TextInputProps as NativeTextInputProps } from 'react-native';
import { defaultText } from '../context/typography';
import { isBrowser } from './isBrowser';

export interface TextInputProps extends NativeTextInputProps {
  /** Set this if `onChangeText` changes or rejects what the user types. */
  hasInputFilter?: boolean;
}

/**
 * Removes the browser's rectangular outline, which doesn't fit round fields. The caret shows well enough where the user
 * is typing.
 */
const noOutlineStyle = { outlineStyle: 'solid', outlineWidth: 0 } as const;

/**
 * Shows a text field. Use this instead of React Native's component: it sets the language's font, and ignores the
 * phone's font scaling.
 */
export function TextInput({ style, hasInputFilter, ...props }: TextInputProps) {
  const Input = hasInputFilter && isBrowser ? FilteredInput : NativeTextInput;
  return <Input allowFontScaling={false} {...props} style={[defaultText, noOutlineStyle, style]} />;
}

/** Returns the text field that has the focus. */
export const getFocusedField = () => NativeTextInput.State.currentlyFocusedInput();

/**
 * Calls `onChangeText` only after an input method, e.g. for Chinese, has finished a word. Until then, the field
 * contains letters that the word won't have. Only browsers report when a word is finished.
 */
function FilteredInput({ value, onChangeText, ...props }: NativeTextInputProps) {
  const inputRef = useRef<NativeTextInput>(null);
  const [composingText, setComposingText] = useState<string>();
  const commitText = (input: HTMLInputElement) => {
    setComposingText(undefined);
    onChangeText?.(input.value);
    restoreCaret(input);
  };
  const finishComposing = useEffectEvent(commitText);

  useEffect(() => {
    const input = inputRef.current as unknown as HTMLInputElement;
    // Listen to the element itself, because React Native doesn't pass this event on.
    const handleCompositionEnd = () => finishComposing(input);
    input.addEventListener('compositionend', handleCompositionEnd);
    return () => input.removeEventListener('compositionend', handleCompositionEnd);
  }, []);

  return (
    <NativeTextInput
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

/** Keeps the caret in its position. Browsers move it to the end if the new text isn't what the user typed. */
function restoreCaret(input: HTMLInputElement): void {
  const { value: typedText, selectionEnd } = input;
  queueMicrotask(() => {
    if (input.value === typedText || selectionEnd === null) return;
    const caret = Math.max(0, selectionEnd + input.value.length - typedText.length);
    input.setSelectionRange(caret, caret);
  });
}
