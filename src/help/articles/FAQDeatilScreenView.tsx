/*
 * Shows the title and the HTML body of an article that has been loaded before, so this screen
 * sends no request for the text. The article and its section arrive as whole objects in the route
 * parameters. The footer button leads on to the feedback screen and hands over the login
 * information.
 */
import { StyleSheet, View } from 'react-native';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import type { LoginInfo } from '../../cloud/loginInfo';
import { ArticleBody } from './ArticleBody';
import type { FAQArticle, FAQSection } from './FAQModel';

interface FAQDetailParams {
  article: FAQArticle;
  section: FAQSection;
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    faqDeatilScreen: FAQDetailParams;
  }
}

/** Shows an article, and a button for feedback if it doesn't help. */
export function FAQDeatilScreenView({ navigation, screenProps }: ScreenComponentProps<FAQDetailParams>) {
  const { textTheme, colorTheme } = screenProps.theme.theme;
  // `section` isn't taken here, because only the title in `navigationOptions` needs it.
  const { article, loginInfo } = navigation.params;
  return (
    <Page
      footer={
        <FooterButton
          text={screenProps.language.strings('faq_detail_tip')}
          onPress={() => navigation.navigate('userFeedbackScreen', { loginInfo })}
        />
      }
    >
      <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
        <Text accessibilityRole="header" style={textTheme.flatListItemTitle}>
          {article.title}
        </Text>
        <ArticleBody html={article.body} />
      </View>
    </Page>
  );
}

// This runs apart from the component, so it reads the route parameters itself. The name is shown
// as it was received and isn't translated by the app.
FAQDeatilScreenView.navigationOptions = ({
  navigation,
}: ScreenComponentProps<FAQDetailParams>): ScreenOptions => ({
  title: navigation.params.section.name,
});

const styles = StyleSheet.create({ card: { marginHorizontal: 20, padding: 20, borderRadius: 20 } });
