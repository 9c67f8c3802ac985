/*
 * Edits the text of one quick reply, new or existing. Each change goes through the model's state
 * and back into the field, and confirming hands the text to the callback that the opening screen
 * supplied. The delete button sits in the header, so the model passes its handler through the
 * params; pressing it opens the dialog here, and only a yes there deletes the reply.
 */
import { StyleSheet } from 'react-native';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { TextInput } from '../../app/widgets/TextInput';
import { CreateNewQuickReply, type CreateNewQuickReplyParams, MAX_REPLY_LENGTH } from './CreateNewQuickReply';

type Props = ScreenComponentProps<CreateNewQuickReplyParams>;

export function CreateNewQuickReplyView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new CreateNewQuickReply(navigation));
  // replyMsg starts as the text in the params and then follows the field. The params keep the old
  // text, with which the model detects unsaved changes.
  const { replyMsg, isShowDeleteDialog, loading } = state;
  const { colorTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // With text in the field, rowTextStyle applies. When it is empty, textStyle is added only for
  // right-to-left languages; otherwise the entry is false, which React Native skips in a style
  // array.
  const { isRightToLeft, textStyle, rowTextStyle } = useReadingDirection();
  const { isCreate, title } = navigation.params;
  // Serves as the placeholder of a new reply and as the alert at the length limit. At 139
  // characters the alert is hidden, at 140 it appears, and maxLength stops further typing.
  const lengthTip = strings('quick_reply_text_tips');
  // Text made up of spaces alone disables the confirm button. The trim is only for this check: "
  // OK " is saved with its spaces.
  return (
    <Page
      footer={
        <FooterButton text={strings('confirm')} disabled={!replyMsg.trim()} onPress={model._onConfirmClick} />
      }
    >
      <TextInput
        multiline
        maxLength={MAX_REPLY_LENGTH}
        autoCapitalize="none"
        autoCorrect={false}
        accessibilityLabel={title}
        placeholder={isCreate ? lengthTip : undefined}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={replyMsg}
        onChangeText={model.setReplyText}
        style={[
          textTheme.inputTitle,
          // The user may write in any language, so only the placeholder has a fixed reading direction.
          replyMsg ? rowTextStyle : isRightToLeft && textStyle,
          styles.field,
          { backgroundColor: colorTheme.flatListItemBackGroundColor },
        ]}
      />
      {replyMsg.length >= MAX_REPLY_LENGTH && (
        <Text accessibilityRole="alert" style={[textTheme.flatListItemSectionTitle, styles.lengthTip]}>
          {lengthTip}
        </Text>
      )}
      <CommonDialog
        show={isShowDeleteDialog}
        content={strings('quick_reply_delete_title')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDeleteDialog}
        rightButFunc={model._onDeleteConfirmClick}
      />
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

CreateNewQuickReplyView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => {
  // delete is a reserved word and can't name a variable, so it is renamed here.
  const { title, delete: deleteReply } = navigation.params;
  // The model sets the handler on mount, and only for an existing reply. Without it the button is
  // still drawn, but disabled.
  return {
    title,
    right: (
      <HeaderButton
        image={screenProps.theme.theme.imageTheme.deleteIcon56Pixel}
        imageSize={40}
        label={screenProps.language.strings('delete')}
        disabled={!deleteReply}
        onPress={() => deleteReply?.()}
      />
    ),
  };
};

/**
 * The field starts at 160 and may grow with its text. Android centres text vertically in a tall
 * input unless textAlignVertical puts it at the top.
 */
const styles = StyleSheet.create({
  field: {
    minHeight: 160,
    marginHorizontal: 20,
    padding: 20,
    borderRadius: 20,
    textAlignVertical: 'top',
  },
  lengthTip: { marginHorizontal: 40 },
});
