/*
 * Draws the state of `FAQListScreen`: the name of the watch, up to two tabs with the articles of
 * the selected one, and another list with its own heading below. The parts appear one after
 * another while the presenter delivers them. Pressing a tab, an article or the retry button calls
 * a method of the model, whose new state or navigation then changes the screen.
 */
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { Tabs } from '../Tabs';
import { type FAQListParams, FAQListScreen, getVisibleSections } from './FAQListScreen';
import type { FAQArticle } from './FAQModel';

export function FAQListScreenView({ navigation, screenProps }: ScreenComponentProps<FAQListParams>) {
  const { strings, languageId } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  const [model, state] = useScreenModel(() => new FAQListScreen(navigation, languageId));
  const { tabs, howToSection } = getVisibleSections(state, model.idList);
  // Falls back to the first tab if `tabIndex` has none. With a single tab and index 1, `tabs[1]`
  // is undefined and `tabs[0]` is shown. `indexOf` below then highlights the tab that is really
  // shown, 0 and not 1. Without tabs the result is undefined, and both the tabs and their list are
  // left out.
  const selectedSection = tabs[state.tabIndex] ?? tabs[0];
  return (
    <Page>
      <Text accessibilityRole="header" style={[textTheme.faqTitle, styles.heading]}>
        {navigation.params.deviceItem.name}
      </Text>
      {state.hasFailed && (
        <EmptyList image={imageTheme.flatListSearchEmptyIcon} title="" onRetry={model.loadSections} />
      )}
      {selectedSection && (
        <Tabs
          titles={tabs.map(({ section }) => section.name)}
          selectedIndex={tabs.indexOf(selectedSection)}
          onSelect={model.selectTab}
        />
      )}
      {selectedSection && <ArticleList articles={selectedSection.articles} onOpen={model.openArticle} />}
      {howToSection && (
        <ArticleList
          heading={howToSection.section.name}
          articles={howToSection.articles}
          onOpen={model.openArticle}
        />
      )}
      <CommonLoadingView show={state.showLoadingDialog} loadindText={strings('loading')} />
    </Page>
  );
}

interface ArticleListProps {
  /**
   * Left out for the list under the tabs, where the selected tab already names the section.
   */
  heading?: string;
  articles: readonly FAQArticle[];
  onOpen: (article: FAQArticle) => void;
}

const ArticleList = ({ heading, articles, onOpen }: ArticleListProps) => (
  <ListCard heading={heading}>
    {articles.map((article) => (
      <ListRow key={article.id} title={article.title} onPress={() => onOpen(article)} />
    ))}
  </ListCard>
);

FAQListScreenView.navigationOptions = (): ScreenOptions => ({ title: '' });

const styles = StyleSheet.create({
  heading: { marginHorizontal: 24 },
});
