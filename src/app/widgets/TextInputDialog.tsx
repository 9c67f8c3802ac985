import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { ModalLayer } from './overlay/ModalLayer';
import { Text } from './Text';
import { TextInput } from './TextInput';

interface DialogCardProps {
  titleText: string;
  /** What it says at first. */
  detailText: string;
  /** What stands in its place when it is emptied; the first text by default. */
  placeholder?: string;
  /** Whether the text may become this one. */
  isAllowed?: (text: string) => boolean;
  /** Whether the keyboard may put other words in place of what is typed. */
  autoCorrect?: boolean;
  onConfirmClick: (text: string) => void;
  onCancelClick: () => void;
}

interface TextInputDialogProps extends DialogCardProps {
  visible: boolean;
  /** From the top of the window. */
  top?: number;
}

/** Asks for a short text. It never closes itself: the caller clears `visible`. */
export function TextInputDialog({ visible, top = WINDOW_HEIGHT / 3, ...cardProps }: TextInputDialogProps) {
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
  const { titleText, detailText, placeholder = detailText, isAllowed, autoCorrect } = props;
  const { onConfirmClick, onCancelClick } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const [text, setText] = useState(detailText);
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.commonDialogBgColor }]}>
      <Text accessibilityRole="header" style={textTheme.dialogTextTitle1}>
        {titleText}
      </Text>
      <TextInput
        autoFocus
        autoCorrect={autoCorrect}
        hasInputFilter={isAllowed !== undefined}
        accessibilityLabel={titleText}
        clearButtonMode="while-editing"
        placeholder={placeholder}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={text}
        onChangeText={(newText) => (isAllowed?.(newText) ?? true) && setText(newText)}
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
