/*
 * Draws the list in which the user drags, deletes and adds pages of cards. Each action changes
 * only the list in the model; the pages are sent on when the confirm button in the header calls
 * the save function that the model has put in the navigation params. Deleting takes two steps: the
 * button on a page opens a dialog, and its answer removes the page or leaves the list alone.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonDialog } from '../../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { DragHandle } from '../../../app/widgets/dragList/DragHandle';
import { DragList } from '../../../app/widgets/dragList/DragList';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { StringsWithParams } from '../../../i18n/lookup';
import { PagePreview } from './PagePreview';
import type { QuickCardPage } from './pages';
import { type QuickCardListEditParams, QuickCardListEditScreen } from './QuickCardListEditScreen';
import { maxQuickCardLength } from './QuickCardUtil';

type Props = ScreenComponentProps<QuickCardListEditParams>;

export function QuickCardListEditScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new QuickCardListEditScreen(navigation));
  // The key of the page to delete also decides whether the dialog is open, so closing the dialog
  // and deleting the page both have to clear it.
  const { cardDataLists: pages, deleteKey, loading } = state;
  const { colorTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // The list gets only the pages within the limit, and reorderPages puts the rest back behind
  // them. Both must cut at the same place: with five pages and a limit of four, a drag moves the
  // first four and the fifth stays last. The delete button is left out when one page remains, so
  // the user can't empty the list here. The add button disappears once the limit is reached.
  return (
    <Page>
      <DragList
        items={pages.slice(0, maxQuickCardLength)}
        getKey={({ key }) => key}
        onMove={model.reorderPages}
        rowStyle={styles.row}
        renderItem={(page, index) => (
          <PageCard
            page={page}
            index={index}
            onDelete={pages.length > 1 ? () => model.openDeleteDialog(page) : undefined}
          />
        )}
      />
      {pages.length < maxQuickCardLength && (
        <Pressable
          accessibilityRole="button"
          onPress={model._onClickPushToDetailScreen}
          style={({ pressed }) => [
            styles.addButton,
            { borderColor: colorTheme.quickCardBorderColor },
            pressed && styles.pressed,
          ]}
        >
          <Text style={textTheme.flatListItemTitle}>{`${strings('add_new')}+`}</Text>
        </Pressable>
      )}
      <CommonDialog
        show={deleteKey !== undefined}
        content={strings('quick_card_delete_hint')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDeleteDialog}
        rightButFunc={model.deletePage}
      />
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

// The options are built outside the component and have no access to the model, so the params are
// the link between the two.
QuickCardListEditScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('widgets').toUpperCase(),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navConfirmIcon}
      label={screenProps.language.strings('confirm')}
      onPress={() => navigation.params.save?.()}
    />
  ),
});

interface PageCardProps {
  page: QuickCardPage;
  index: number;
  /**
   * Undefined if the page must stay; the card then has no delete button.
   */
  onDelete: (() => void) | undefined;
}

function PageCard({ page, index, onDelete }: PageCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  // The name comes from the position, not from the page: index 0 is shown as 1, and after a drag
  // the pages are named by their new order. The drag handle and the delete button use it in their
  // labels too.
  const name = StringsWithParams('widget', { s: index + 1 });
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <PagePreview page={page} />
      <Text style={[textTheme.flatListItemTitle, styles.name]}>{name}</Text>
      <DragHandle label={name} image={imageTheme.quickCardMore} />
      {onDelete && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${language.strings('delete')}: ${name}`}
          hitSlop={12}
          onPress={onDelete}
          style={styles.deleteButton}
        >
          <Image source={imageTheme.deviceDialWatchImageCloseIcon} style={styles.deleteIcon} />
        </Pressable>
      )}
    </View>
  );
}

/**
 * The side margin of the add button equals the side padding of a row, which keeps its edges in
 * line with the cards. The vertical padding of 8 puts 16 between two cards.
 */
const styles = StyleSheet.create({
  row: { paddingHorizontal: 20, paddingVertical: 8 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16, borderRadius: 20 },
  name: { flex: 1 },
  deleteButton: { position: 'absolute', top: 0, right: 0 },
  deleteIcon: { width: 20, height: 20 },
  addButton: {
    minHeight: 64,
    marginHorizontal: 20,
    borderRadius: 20,
    borderWidth: 1,
    borderStyle: 'dashed',
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.6 },
});
