import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FootButton } from '../../app/widgets/FootButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { ImagePickerView } from '../../app/widgets/pictures/ImagePickerView';
import { Text } from '../../app/widgets/Text';
import { StringsWithParams } from '../../i18n/lookup';
import { Field } from '../Field';
import { Tabs } from '../Tabs';
import { ScreenshotRow } from './ScreenshotRow';
import { type FeedbackParams, UserFeedbackScreen } from './UserFeedbackScreen';

const hints = [
  'feedback_description_problem',
  'feedback_expected_result',
  'feedback_actually_result',
] as const;

export function UserFeedbackScreenView({ navigation, screenProps }: ScreenInput<FeedbackParams>) {
  const [model, state] = useScreenModel(() => new UserFeedbackScreen(navigation));
  const { strings } = screenProps.language;
  const { textTheme, imageTheme, colorTheme } = screenProps.theme.theme;
  const { feedback } = state;
  const submit = () => void model._onSubmitFeedback();
  return (
    <Page foot={<FootButton text={strings('submit')} disabled={!model.canSubmit} onPress={submit} />}>
      <Field
        autoFocus
        isFiltered
        clearButtonMode="while-editing"
        placeholder={strings('feedback_user_name')}
        value={feedback.userNameText}
        onChangeText={model._onUserName}
      />
      <Field
        autoCapitalize="none"
        placeholder={strings('email_login')}
        value={feedback.userEmailText}
        onChangeText={model._onUserEmail}
      />
      <Tabs
        titles={[strings('feedback_suggestion'), strings('feedback_issue')]}
        selected={feedback.tabIndex}
        onSelect={model._onTabClick}
      />
      <Choice
        heading={strings('feedback_your_device')}
        value={feedback.deviceCategory}
        placeholder="Velmor Watch"
        arrow={imageTheme.userFeedbackRight}
        onPress={model._onDeviceClick}
      />
      <Choice
        heading={strings('feedback_category')}
        value={feedback.feedbackCategory}
        placeholder={strings('feedback_select_category')}
        arrow={imageTheme.userFeedbackRight}
        onPress={model.chooseCategory}
      />
      <View style={styles.section}>
        <Text style={textTheme.flatListItemSectionTitle}>{strings('feedback_add_screenshot')}</Text>
        <Text style={textTheme.flatListItemSectionTitle}>{strings('feedback_maximum')}</Text>
      </View>
      <ScreenshotRow
        pictures={feedback.screenshots}
        onAdd={model.askForSource}
        onDelete={model._onDeletePic}
      />
      <Text style={[textTheme.flatListItemSectionTitle, styles.section]}>{strings('feedback')}</Text>
      <Field
        multiline
        maxLength={200}
        returnKeyType="done"
        submitBehavior="blurAndSubmit"
        placeholder={strings('feedback_description')}
        value={feedback.descriptionContent}
        onChangeText={model._onContentChanged}
      />
      <View style={styles.section}>
        {hints.map((hint) => (
          <Text key={hint} style={textTheme.flatListItemSectionTitle}>{`• ${strings(hint)}`}</Text>
        ))}
      </View>
      <View style={[styles.section, styles.notice]}>
        <Image source={imageTheme.userFeedbackError} style={styles.icon} />
        <Text style={[textTheme.flatListItemSectionTitle, styles.noticeText]}>
          {StringsWithParams('feedback_information', {
            s1: strings('privacyStatement'),
            s2: strings('userAgreement'),
          })}
        </Text>
      </View>
      <ImagePickerView
        visible={state.showTakePicDialog}
        onConfirmClick={model._onSelectType}
        onCancelClick={model.closeSources}
      />
      <CommonLoadingView show={state.loading} indicatorColor={colorTheme.accentColor} />
    </Page>
  );
}

UserFeedbackScreenView.navigationOptions = ({ screenProps }: ScreenInput<FeedbackParams>): ScreenOptions => ({
  title: screenProps.language.strings('feedback_and_suggestions').toUpperCase(),
});

interface ChoiceProps {
  heading: string;
  value: string;
  placeholder: string;
  arrow: ImageSourcePropType;
  onPress: () => void;
}

const Choice = ({ heading, value, placeholder, arrow, onPress }: ChoiceProps) => (
  <ListCard heading={heading}>
    <ListRow
      title={value || placeholder}
      isUnanswered={!value}
      right={<Image source={arrow} style={styles.icon} />}
      onPress={onPress}
    />
  </ListCard>
);

const styles = StyleSheet.create({
  section: { marginHorizontal: 40, gap: 4 },
  notice: { flexDirection: 'row', gap: 8 },
  noticeText: { flex: 1 },
  icon: { width: 24, height: 24 },
});
