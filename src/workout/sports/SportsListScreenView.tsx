/*
 * Renders the state of `SportsListScreen` in one of two modes. While there is a draft, it shows a
 * search field and sections whose sports can be toggled; otherwise it shows the common sports for
 * dragging, with the categories below. A drag is saved at once, whereas toggles only change the
 * draft until the user confirms it. The header is built separately from the navigation parameters,
 * where the model puts its callbacks when it mounts.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton, HeaderTextButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { DragList } from '../../app/widgets/dragList/DragList';
import { ListCard } from '../../app/widgets/ListCard';
import { Page } from '../../app/widgets/Page';
import { SearchField } from '../../app/widgets/SearchField';
import { Text } from '../../app/widgets/Text';
import type { SportListItem, SportListSection } from '../../device/sportCatalogue';
import { filterSections } from './commonSports';
import { getSportName, SportRow } from './SportRow';
import { SportSections } from './SportSections';
import { type SportsListParams, SportsListScreen } from './SportsListScreen';

type ViewProps = ScreenComponentProps<SportsListParams>;

export function SportsListScreenView({ navigation, screenProps }: ViewProps) {
  const [model, state] = useScreenModel(() => new SportsListScreen(navigation));
  const { sections, draft, searchText, hasLoadError } = state;
  // The filter affects only what is displayed. Toggles go to the model, which applies them to the
  // complete draft, so sports hidden by the search are kept when it is saved.
  if (draft) {
    return (
      <Page>
        <SearchField value={searchText} onChange={model.search} />
        <SportSections
          sections={filterSections(draft, searchText, getSportName)}
          isEdit
          onToggle={model.toggleSport}
        />
      </Page>
    );
  }
  const { theme, language } = screenProps;
  // Before the sports have loaded, `commonSection` is undefined and neither list appears. The page
  // then shows either the error, which loads again when pressed, or the loading view, but not
  // both.
  const [commonSection, ...categories] = sections ?? [];
  return (
    <Page>
      {hasLoadError && (
        <Pressable accessibilityRole="button" onPress={model.loadSports} style={styles.loadError}>
          <Text style={theme.theme.textTheme.flatListEmptyTitle}>{language.strings('network_error')}</Text>
        </Pressable>
      )}
      {commonSection && (
        <CommonSports section={commonSection} onMove={model.saveSports} onToggle={model.toggleSport} />
      )}
      {commonSection && <SportSections sections={categories} isEdit={false} onToggle={model.toggleSport} />}
      <CommonLoadingView show={!sections && !hasLoadError} loadindText={language.strings('loading')} />
    </Page>
  );
}

// Has no access to the model, so it relies on the parameters set in `onMount`. Until then,
// `editSport` does nothing. Both buttons on the right share this callback, because the model
// decides whether to load, start editing or save. `cancelEdit` needs no default, since its button
// appears only during editing.
SportsListScreenView.navigationOptions = ({ navigation, screenProps }: ViewProps): ScreenOptions => {
  const { isEdit, editSport = () => {}, cancelEdit } = navigation.params;
  const { strings } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  return {
    title: strings('sportsList'),
    left: isEdit ? (
      <HeaderTextButton text={strings('cancel').toUpperCase()} onPress={cancelEdit} />
    ) : undefined,
    right: isEdit ? (
      <HeaderButton image={imageTheme.navConfirmIcon} label={strings('confirm')} onPress={editSport} />
    ) : (
      <HeaderButton image={imageTheme.navAddIcon1} label={strings('sportsList')} onPress={editSport} />
    ),
  };
};

interface CommonSportsProps {
  section: SportListSection;
  /**
   * Receives the complete list in its new order, not just the moved sport, because saving replaces
   * the whole list.
   */
  onMove: (sports: SportListItem[]) => void;
  /**
   * This list appears only without a draft, and the model ignores toggles then.
   */
  onToggle: (sport: SportListItem) => void;
}

/** Shows the user's common sports, which can be sorted by dragging. */
function CommonSports({ section, onMove, onToggle }: CommonSportsProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  const { strings } = language;
  return (
    <View style={styles.common}>
      <View style={styles.heading}>
        <Text style={textTheme.flatListItemSectionTitle}>{strings('common_sports_title')}</Text>
        <Text style={textTheme.textTitle3}>{strings('common_sport_top_tip')}</Text>
      </View>
      <ListCard>
        <DragList
          items={section.data[0]}
          getKey={({ key }) => key}
          renderItem={(sport) => <SportRow sport={sport} trailingItem="drag handle" onToggle={onToggle} />}
          onMove={onMove}
          longPressMs={100}
          isInCard
        />
      </ListCard>
    </View>
  );
}

const styles = StyleSheet.create({
  loadError: { minHeight: 200, alignItems: 'center', justifyContent: 'center' },
  common: { gap: 8 },
  heading: { marginHorizontal: 40, gap: 4 },
});
