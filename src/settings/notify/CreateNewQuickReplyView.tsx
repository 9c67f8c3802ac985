import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { TextInput } from '../../app/widgets/TextInput';
import { CreateNewQuickReply, type CreateNewQuickReplyParams, LONGEST_REPLY } from './CreateNewQuickReply';

type Input = ScreenInput<CreateNewQuickReplyParams>;

export function CreateNewQuickReplyView({ navigation, screenProps }: Input) {
  const [model, state] = useScreenModel(() => new CreateNewQuickReply(navigation));
  const { replyMsg, isShowDeleteDialog, loading } = state;
  const { colorTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  const { isCreate, title } = navigation.params;
  const limit = strings('quick_reply_text_tips');
  return (
    <Page
      foot={
        <FootButton text={strings('confirm')} disabled={!replyMsg.trim()} onPress={model._onConfirmClick} />
      }
    >
      <TextInput
        multiline
        maxLength={LONGEST_REPLY}
        autoCapitalize="none"
        autoCorrect={false}
        accessibilityLabel={title}
        placeholder={isCreate ? limit : undefined}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={replyMsg}
        onChangeText={model.change}
        style={[
          textTheme.inputTitle,
          styles.field,
          { backgroundColor: colorTheme.flatListItemBackGroundColor },
        ]}
      />
      {replyMsg.length >= LONGEST_REPLY && (
        <Text accessibilityRole="alert" style={[textTheme.flatListItemSectionTitle, styles.limit]}>
          {limit}
        </Text>
      )}
      <CommonDialog
        show={isShowDeleteDialog}
        content={strings('quick_reply_delete_title')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDialog}
        rightButFunc={model._onDeleteConfirmClick}
      />
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

CreateNewQuickReplyView.navigationOptions = ({ navigation, screenProps }: Input): ScreenOptions => {
  const { title, delete: remove } = navigation.params;
  return {
    title,
    right: (
      <HeaderButton
        image={screenProps.theme.theme.imageTheme.deleteIcon56Pixel}
        imageSize={40}
        label={screenProps.language.strings('delete')}
        disabled={!remove}
        onPress={() => remove?.()}
      />
    ),
  };
};

const styles = StyleSheet.create({
  field: {
    minHeight: 160,
    marginHorizontal: 20,
    padding: 20,
    borderRadius: 20,
    textAlignVertical: 'top',
  },
  limit: { marginHorizontal: 40 },
});
