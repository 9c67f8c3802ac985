/*
 * Draws the pages of cards that were read from the watch. A tap on a page opens the editor for
 * that page, while the header button and the add button both open the editor for the whole list.
 * The model reads the pages when it mounts and replaces them after a change.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderTextButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { describePage } from './describeCard';
import { PagePreview } from './PagePreview';
import { type QuickCardParams, QuickCardScreen } from './QuickCardScreen';
import { maxQuickCardLength } from './QuickCardUtil';

type Props = ScreenComponentProps<QuickCardParams>;

export function QuickCardScreenView({ navigation, screenProps }: Props) {
  const [model, { cardDataLists: pages, loading }] = useScreenModel(() => new QuickCardScreen(navigation));
  const { strings } = screenProps.language;
  // Zero both before the pages are known and when the watch has none. Where the difference
  // matters, the code below tests pages itself.
  const count = pages?.length ?? 0;
  const addButton = (
    <FooterButton text={`${strings('add_new')} +`} onPress={() => void model._onClickPushToListEdit()} />
  );
  // With a limit of four, the add button is shown for one to three pages. Without pages, the empty
  // view takes over once loading ends, and it offers a retry only if no list has been received,
  // since an empty list is a valid answer.
  return (
    <Page isScrollable={count > 0} footer={count > 0 && count < maxQuickCardLength && addButton}>
      {count === 0 && !loading && (
        <EmptyList
          image={screenProps.theme.theme.imageTheme.quickCardEmpty}
          title={strings('select_more_widget')}
          onRetry={pages ? undefined : model.readPages}
        />
      )}
      <View style={styles.pages}>
        {pages?.map((page, index) => (
          <Pressable
            key={page.key}
            accessibilityRole="button"
            accessibilityLabel={describePage(page, index)}
            onPress={() => model._onClickQuickCardDetail(page)}
            style={({ pressed }) => pressed && styles.pressed}
          >
            <PagePreview page={page} />
          </Pressable>
        ))}
      </View>
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

// The model sets the edit function when it mounts; a tap before that has no effect.
QuickCardScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('widgets').toUpperCase(),
  right: (
    <HeaderTextButton
      text={screenProps.language.strings('edit_contact')}
      onPress={() => navigation.params.edit?.()}
    />
  ),
});

const styles = StyleSheet.create({
  pages: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 24, padding: 24 },
  pressed: { opacity: 0.6 },
});
