/*
 * Renders the feedback form and connects it to its screen model. The values come from the model's
 * state, and each input or tap calls a model method, which changes the state and so renders the
 * form again. Products and categories are chosen on other screens that the model opens, and their
 * names return through the same state. The image source sheet and the loading overlay are also
 * controlled by flags in that state.
 */
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FooterButton } from '../../app/widgets/FooterButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { ImagePickerView } from '../../app/widgets/pictures/ImagePickerView';
import { Text } from '../../app/widgets/Text';
import { StringsWithParams } from '../../i18n/lookup';
import { FormField } from '../FormField';
import { Tabs } from '../Tabs';
import { ScreenshotRow } from './ScreenshotRow';
import { type FeedbackParams, UserFeedbackScreen } from './UserFeedbackScreen';

/**
 * Hints about what to write, shown as bullets below the description in this order. `as const`
 * keeps the exact strings as types, so a misspelled key can be found when `strings` is
 * type-checked.
 */
const hintKeys = [
  'feedback_description_problem',
  'feedback_expected_result',
  'feedback_actually_result',
] as const;

export function UserFeedbackScreenView({ navigation, screenProps }: ScreenComponentProps<FeedbackParams>) {
  // The model is created by a function, so the hook decides when this happens. Its handlers are
  // arrow functions, so they can be passed as props without losing `this`.
  const [model, state] = useScreenModel(() => new UserFeedbackScreen(navigation));
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  // The fields display these values and not what was typed. If the model rejects a name, the state
  // doesn't change and the field returns to the previous name.
  const { feedback } = state;
  // The promise can be dropped, because the model handles a failed request itself. It also ignores
  // this call while `loading` is true, so the button needs no disabled state.
  const submit = () => void model._onSubmitFeedback();
  return (
    <Page footer={<FooterButton text={strings('submit')} onPress={submit} />}>
      <FormField
        autoFocus
        hasInputFilter
        clearButtonMode="while-editing"
        placeholder={strings('feedback_user_name')}
        value={feedback.userNameText}
        onChangeText={model._onUserName}
      />
      <FormField
        hasInputFilter
        autoCapitalize="none"
        autoCorrect={false}
        placeholder={strings('email_login')}
        value={feedback.userEmailText}
        onChangeText={model._onUserEmail}
      />
      <Tabs
        titles={[strings('feedback_suggestion'), strings('feedback_issue')]}
        selectedIndex={feedback.tabIndex}
        onSelect={model._onTabClick}
      />
      <PickerRow
        heading={strings('feedback_your_device')}
        value={feedback.deviceCategory}
        placeholder="Velmor Watch"
        arrow={imageTheme.userFeedbackRight}
        onPress={model._onDeviceClick}
      />
      <PickerRow
        heading={strings('feedback_category')}
        value={feedback.feedbackCategory}
        placeholder={strings('feedback_select_category')}
        arrow={imageTheme.userFeedbackRight}
        onPress={model.openCategoryPicker}
      />
      <View style={styles.section}>
        <Text style={textTheme.flatListItemSectionTitle}>{strings('feedback_add_screenshot')}</Text>
        <Text style={textTheme.flatListItemSectionTitle}>{strings('feedback_maximum')}</Text>
      </View>
      <ScreenshotRow
        screenshots={feedback.screenshots}
        onAdd={model.openImageSourceDialog}
        onDelete={model._onDeletePic}
      />
      <Text style={[textTheme.flatListItemSectionTitle, styles.section]}>{strings('feedback')}</Text>
      <FormField
        multiline
        maxLength={200}
        returnKeyType="done"
        submitBehavior="blurAndSubmit"
        placeholder={strings('feedback_description')}
        value={feedback.descriptionContent}
        onChangeText={model._onContentChanged}
      />
      <View style={styles.section}>
        {hintKeys.map((hintKey) => (
          <Text key={hintKey} style={textTheme.flatListItemSectionTitle}>{`• ${strings(hintKey)}`}</Text>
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
        onCancelClick={model.closeImageSourceDialog}
      />
      <CommonLoadingView show={state.loading} />
    </Page>
  );
}

// Translates the title first and then changes it to capitals, so the translations can keep their
// normal case.
UserFeedbackScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<FeedbackParams>): ScreenOptions => ({
  title: screenProps.language.strings('feedback_and_suggestions').toUpperCase(),
});

interface PickerRowProps {
  heading: string;
  /**
   * An empty string means that nothing has been selected yet.
   */
  value: string;
  placeholder: string;
  arrow: ImageSourcePropType;
  onPress: () => void;
}

/**
 * Shows a value that is chosen on another screen. While `value` is empty, the row displays the
 * placeholder and marks it as such. Once a category such as "Battery" arrives, that text takes its
 * place.
 */
const PickerRow = ({ heading, value, placeholder, arrow, onPress }: PickerRowProps) => (
  <ListCard heading={heading}>
    <ListRow
      title={value || placeholder}
      isPlaceholder={!value}
      rightElement={<Image source={arrow} style={styles.icon} />}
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
