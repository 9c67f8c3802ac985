import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { Tabs } from '../Tabs';
import { type FAQListParams, FAQListScreen, shownSections } from './FAQListScreen';
import type { FAQArticle } from './FAQModel';

export function FAQListScreenView({ navigation, screenProps }: ScreenInput<FAQListParams>) {
  const { strings, languageId } = screenProps.language;
  const { textTheme, colorTheme, imageTheme } = screenProps.theme.theme;
  const [model, state] = useScreenModel(() => new FAQListScreen(navigation, languageId));
  const { tabs, how } = shownSections(state, model.idList);
  const selected = tabs[state.tabIndex] ?? tabs[0];
  return (
    <Page>
      <Text accessibilityRole="header" style={[textTheme.faqTitle, styles.heading]}>
        {navigation.params.deviceItem.name}
      </Text>
      {state.hasFailed && (
        <EmptyList picture={imageTheme.flatListSearchEmptyIcon} title="" onRetry={model.load} />
      )}
      {selected && (
        <Tabs
          titles={tabs.map(({ section }) => section.name)}
          selected={tabs.indexOf(selected)}
          onSelect={model.selectTab}
        />
      )}
      {selected && <Articles articles={selected.articles} onOpen={model.openArticle} />}
      {how && <Articles heading={how.section.name} articles={how.articles} onOpen={model.openArticle} />}
      <CommonLoadingView
        show={state.showLoadingDialog}
        loadindText={strings('loading')}
        indicatorColor={colorTheme.accentColor}
      />
    </Page>
  );
}

interface ArticlesProps {
  heading?: string;
  articles: readonly FAQArticle[];
  onOpen: (article: FAQArticle) => void;
}

const Articles = ({ heading, articles, onOpen }: ArticlesProps) => (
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
