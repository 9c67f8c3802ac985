/*
 * Confirms that the feedback has arrived and shows the email address from the form. It has no
 * model, since it only displays its param and leaves the stack of screens.
 */
import { useEffect } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { headerHeight } from '../../app/theme/layoutSizes';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { WINDOW_HEIGHT } from '../../platform/windowSize';

type Props = ScreenComponentProps<{ userEmail: string }>;

/** Thanks the user for their feedback. All buttons lead back to the main tabs. */
export function UserFeedbackSuccessScreenView({ navigation, screenProps }: Props) {
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  // The page's padding puts the icon at 23% of the window height, measured from the top of the
  // window. The header and the inset are subtracted because they already take up space. With a
  // height of 800, a header of 56 and an inset of 24, the padding is 184 - 56 - 24 = 104.
  const { top } = useSafeAreaInsets();
  const returnToTabs = () => navigation.popToTop();
  // Replaces the action of the header's back button. Going back a single screen would show the
  // form again, although its feedback has been sent.
  useEffect(() => navigation.setParams({ back: () => navigation.popToTop() }), [navigation]);
  return (
    <Page
      footer={<FooterButton text={strings('imagePiker_permissionOk')} onPress={returnToTabs} />}
      style={{ paddingTop: 0.23 * WINDOW_HEIGHT - headerHeight - top, alignItems: 'center' }}
    >
      <Image source={imageTheme.userFeedbackOk} style={styles.image} />
      <Text accessibilityRole="header" style={[textTheme.dialogTextTitle3, styles.text]}>
        {strings('feedback_thank')}
      </Text>
      <Text style={[textTheme.flatListItemTitle, styles.text]}>{strings('feedback_input_ok')}</Text>
      <Text style={[textTheme.flatListItemTitle, styles.text]}>{navigation.params.userEmail}</Text>
    </Page>
  );
}

// The header stays empty, because the page has its own heading.
UserFeedbackSuccessScreenView.navigationOptions = (): ScreenOptions => ({ title: '' });

const styles = StyleSheet.create({
  image: { width: 74, height: 74 },
  text: { marginHorizontal: 40, textAlign: 'center' },
});
