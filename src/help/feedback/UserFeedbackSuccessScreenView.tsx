import { useEffect } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { headerHeight } from '../../app/theme/measures';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { height } from '../../platform/windowSize';

type Input = ScreenInput<{ userEmail: string }>;

/** Thanks for feedback that has arrived. Every way out leads to the tabs. */
export function UserFeedbackSuccessScreenView({ navigation, screenProps }: Input) {
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  const { top } = useSafeAreaInsets();
  const leave = () => navigation.popToTop();
  useEffect(() => navigation.setParams({ back: () => navigation.popToTop() }), [navigation]);
  return (
    <Page
      foot={<FootButton text={strings('imagePiker_permissionOk')} onPress={leave} />}
      style={{ paddingTop: 0.23 * height - headerHeight - top, alignItems: 'center' }}
    >
      <Image source={imageTheme.userFeedbackOk} style={styles.picture} />
      <Text accessibilityRole="header" style={[textTheme.dialogTextTitle3, styles.text]}>
        {strings('feedback_thank')}
      </Text>
      <Text style={[textTheme.flatListItemTitle, styles.text]}>{strings('feedback_input_ok')}</Text>
      <Text style={[textTheme.flatListItemTitle, styles.text]}>{navigation.params.userEmail}</Text>
    </Page>
  );
}

UserFeedbackSuccessScreenView.navigationOptions = (): ScreenOptions => ({ title: '' });

const styles = StyleSheet.create({
  picture: { width: 74, height: 74 },
  text: { marginHorizontal: 40, textAlign: 'center' },
});
