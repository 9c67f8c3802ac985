/*
 * Renders a card for each question that the screen model holds, under a translated title. The
 * language ID is handed to the model, which needs it for the request. The list is empty until both
 * cloud requests have succeeded, so the page has no cards at first.
 */
import { StyleSheet, View } from 'react-native';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { FontFamily, FontWeight } from '../app/theme/enumerations';
import { Page } from '../app/widgets/Page';
import { Text } from '../app/widgets/Text';
import { CommonQuestionScreen } from './CommonQuestionScreen';

export function CommonQuestionScreenView({ screenProps }: ScreenComponentProps) {
  const { languageId } = screenProps.language;
  // The model itself is skipped in the result, because this screen offers no actions. Loading
  // starts in the model's `onMount`.
  const [, { datas }] = useScreenModel(() => new CommonQuestionScreen(languageId));
  return (
    <Page>
      {datas.map(({ id, question }) => (
        <View key={id} style={styles.card}>
          <Text style={styles.question}>{question}</Text>
        </View>
      ))}
    </Page>
  );
}

CommonQuestionScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('common_problem'),
});

const styles = StyleSheet.create({
  // The card is light in both themes, because its text is always dark.
  card: {
    minHeight: 88,
    marginHorizontal: 20,
    padding: 20,
    borderRadius: 20,
    justifyContent: 'center',
    backgroundColor: '#F2F0F4',
  },
  question: {
    color: '#2C2F34',
    fontSize: 14,
    fontFamily: FontFamily.Roboto_Medium,
    fontWeight: FontWeight.FontWeight_500,
  },
});
