import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ModalLayer } from '../../app/widgets/overlay/ModalLayer';
import { PillButton } from '../../app/widgets/PillButton';
import { Text } from '../../app/widgets/Text';
import { TextInput } from '../../app/widgets/TextInput';
import { toastShort } from '../../app/widgets/toast';
import { userNameRegex } from '../../platform/texts';
import { height, width } from '../../platform/windowSize';

interface NameInputProps {
  titleText: string;
  /** The name to start with. */
  detailText: string;
  onConfirmClick: (name: string) => void;
  onCancelClick: () => void;
}

/** A card to write one's name on. It takes no letter that a name may not have, and never closes itself. */
export function UserInfoTextInputView({ visible, ...input }: NameInputProps & { visible: boolean }) {
  return (
    <ModalLayer
      visible={visible}
      label={input.titleText}
      onDismiss={input.onCancelClick}
      style={styles.place}
    >
      <NameInput {...input} />
    </ModalLayer>
  );
}

function NameInput({ titleText, detailText, onConfirmClick, onCancelClick }: NameInputProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const [inputText, setInputText] = useState(detailText);
  const change = (text: string) => {
    if (text === '' || userNameRegex.test(text)) setInputText(text);
    else toastShort(strings('illegal_input_user'), { position: 'top' });
  };
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.commonDialogBgColor }]}>
      <Text style={[textTheme.dialogTextTitle3, styles.title]}>{titleText}</Text>
      <TextInput
        autoFocus
        isFiltered
        autoCorrect={false}
        clearButtonMode="while-editing"
        accessibilityLabel={titleText}
        placeholder={strings('not_set')}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={inputText}
        onChangeText={change}
        onSubmitEditing={() => onConfirmClick(inputText)}
        style={[
          textTheme.inputTitle,
          styles.field,
          { backgroundColor: colorTheme.flatListItemBackGroundColor },
        ]}
      />
      <View style={styles.buttons}>
        <PillButton
          text={strings('cancel')}
          textStyle={textTheme.dialogCancelTextStyle}
          color={colorTheme.dialogCancelSelectColor}
          onPress={onCancelClick}
        />
        <PillButton
          text={strings('confirm')}
          textStyle={textTheme.dialogConfirmTextStyle}
          color={colorTheme.dialogConfirmSelectColor}
          onPress={() => onConfirmClick(inputText)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { justifyContent: 'flex-start', paddingTop: height / 4 },
  card: { width: width - 40, paddingVertical: 24, borderRadius: 20, gap: 20 },
  title: { marginHorizontal: 24 },
  field: { minHeight: 56, marginHorizontal: 20, paddingHorizontal: 20, borderRadius: 20 },
  buttons: { marginHorizontal: 20, flexDirection: 'row', gap: 12 },
});
