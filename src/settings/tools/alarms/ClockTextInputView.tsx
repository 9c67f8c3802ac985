/*
 * Shows a card with a text field and two buttons on a modal layer. What the user types stays in
 * the card's own state and reaches the caller only through `onConfirmClick`.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { ModalLayer } from '../../../app/widgets/overlay/ModalLayer';
import { Text } from '../../../app/widgets/Text';
import { TextInput } from '../../../app/widgets/TextInput';
import { height, width } from '../../../platform/windowSize';

interface ClockTextInputProps {
  titleText: string;
  /** What it says at first, and what stands in its place when it is emptied. */
  detailText: string;
  /**
   * Gets the text exactly as typed. If the user empties the field, this is an empty string,
   * although the placeholder then shows `detailText`, so the caller has to decide what that means.
   */
  onConfirmClick: (text: string) => void;
  /**
   * Called by the cancel button and also when the layer is dismissed. The typed text isn't passed
   * on.
   */
  onCancelClick: () => void;
}

/** Asks for a short text. It never closes itself: the caller clears `visible`. */
export function ClockTextInputView({ visible, ...card }: ClockTextInputProps & { visible: boolean }) {
  return (
    <ModalLayer visible={visible} label={card.titleText} onDismiss={card.onCancelClick} style={styles.place}>
      <Card {...card} />
    </ModalLayer>
  );
}

function Card({ titleText, detailText, onConfirmClick, onCancelClick }: ClockTextInputProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // `detailText` is only the initial value. If it changes while the card is mounted, the
  // placeholder follows, but the text doesn't.
  const [text, setText] = useState(detailText);
  // The submit key of the keyboard and the confirm button do the same. Neither closes the card, so
  // `onConfirmClick` can be called again until the caller hides it.
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.commonDialogBgColor }]}>
      <Text style={textTheme.dialogTextTitle1}>{titleText}</Text>
      <TextInput
        autoFocus
        accessibilityLabel={titleText}
        clearButtonMode="while-editing"
        placeholder={detailText}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={text}
        onChangeText={setText}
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
 * These sizes are calculated once, when the module loads. The card starts a third of the way down,
 * such as at 280 in a window 840 high, which leaves room below it for the keyboard that
 * `autoFocus` brings up. It is 40 narrower than the window.
 */
const styles = StyleSheet.create({
  place: { justifyContent: 'flex-start', paddingTop: height / 3 },
  card: { width: width - 40, borderRadius: 20, paddingTop: 24, paddingHorizontal: 24 },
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
