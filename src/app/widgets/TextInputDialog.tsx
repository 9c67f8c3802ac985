/*
 * Shows a card with a title, one text field and two buttons on a modal layer. The layer's
 * visibility belongs to the caller, while the card holds the typed text and hands it over only on
 * confirmation, by button or by the keyboard's submit key. Neither callback closes the dialog by
 * itself.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { ModalLayer } from './overlay/ModalLayer';
import { Text } from './Text';
import { TextInput } from './TextInput';

interface DialogCardProps {
  titleText: string;
  /** Initial text. */
  detailText: string;
  /** Shown while the field is empty. Defaults to the initial text. */
  placeholder?: string;
  /** Whether the field accepts this text. */
  isTextAllowed?: (text: string) => boolean;
  /** Whether the keyboard may correct words. */
  autoCorrect?: boolean;
  /**
   * Receives the text exactly as it is in the field: not trimmed, and possibly empty. The initial
   * text is passed on even if `isTextAllowed` would refuse it, because only changes are checked.
   */
  onConfirmClick: (text: string) => void;
  /**
   * Called by the cancel button, and also when the modal layer is dismissed.
   */
  onCancelClick: () => void;
}

interface TextInputDialogProps extends DialogCardProps {
  visible: boolean;
  /** Distance from the top of the window. */
  top?: number;
}

/** Asks the user for a short text. The caller closes the dialog by setting `visible` to false. */
export function TextInputDialog({ visible, top = WINDOW_HEIGHT / 3, ...cardProps }: TextInputDialogProps) {
  // `top` becomes padding above the card. By default it's a third of the window, e.g. 300 for a
  // height of 900.
  return (
    <ModalLayer
      visible={visible}
      label={cardProps.titleText}
      onDismiss={cardProps.onCancelClick}
      style={[styles.container, { paddingTop: top }]}
    >
      <DialogCard {...cardProps} />
    </ModalLayer>
  );
}

function DialogCard(props: DialogCardProps) {
  // The default applies only if `placeholder` is undefined, so an empty string leaves the empty
  // field without a hint. `isTextAllowed` gets the whole new text at every change, and a refused
  // text leaves the field as it was. It therefore has to accept unfinished input: a rule of at
  // least three characters would block the first letter in an empty field.
  const { titleText, detailText, placeholder = detailText, isTextAllowed, autoCorrect } = props;
  const { onConfirmClick, onCancelClick } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // `detailText` counts only when the card is mounted. If it changes while the card stays mounted,
  // the typed text is kept.
  const [text, setText] = useState(detailText);
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.commonDialogBgColor }]}>
      <Text accessibilityRole="header" style={textTheme.dialogTextTitle1}>
        {titleText}
      </Text>
      <TextInput
        autoFocus
        autoCorrect={autoCorrect}
        hasInputFilter={isTextAllowed !== undefined}
        accessibilityLabel={titleText}
        clearButtonMode="while-editing"
        placeholder={placeholder}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={text}
        onChangeText={(newText) => (isTextAllowed?.(newText) ?? true) && setText(newText)}
        onSubmitEditing={() => onConfirmClick(text)}
        style={[textTheme.inputTitle, styles.field, { borderColor: colorTheme.accentColor }]}
      />
      <View style={styles.buttons}>
        <Pressable accessibilityRole="button" onPress={onCancelClick} style={styles.button}>
          <Text style={textTheme.dialogTextTitle5}>{strings('cancel')}</Text>
        </Pressable>
        <Pressable accessibilityRole="button" onPress={() => onConfirmClick(text)} style={styles.button}>
          <Text style={textTheme.dialogTextTitle7}>{strings('confirm')}</Text>
        </Pressable>
      </View>
    </View>
  );
}

/**
 * `flex-start` makes `top` the real distance to the card. If the content were centred, the padding
 * would move the card by only half of it.
 */
const styles = StyleSheet.create({
  container: { justifyContent: 'flex-start' },
  card: { width: WINDOW_WIDTH - 40, borderRadius: 20, paddingTop: 24, paddingHorizontal: 24 },
  field: { height: 48, marginTop: 12, borderBottomWidth: 1 },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', marginVertical: 8 },
  button: {
    minHeight: 44,
    minWidth: 64,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
