/*
 * Renders the search screen, on which sports are toggled in the sections held by
 * `SportsListSearchScreen`. Changes stay in that model until the header button saves them through
 * the `setContacts` parameter. The search text narrows only the displayed rows, so the complete
 * selection is saved.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { SearchField } from '../../app/widgets/SearchField';
import { filterSections } from './commonSports';
import { getSportName } from './SportRow';
import { SportSections } from './SportSections';
import { type SportsListSearchParams, SportsListSearchScreen } from './SportsListSearchScreen';

type ViewProps = ScreenComponentProps<SportsListSearchParams>;

export function SportsListSearchScreenView({ navigation }: ViewProps) {
  const [model, { sections, searchText }] = useScreenModel(() => new SportsListSearchScreen(navigation));
  return (
    <Page>
      <SearchField value={searchText} onChange={model.search} />
      <SportSections
        sections={filterSections(sections, searchText, getSportName)}
        isEdit
        onToggle={model.toggleSport}
      />
    </Page>
  );
}

// Runs without the model, so the button does nothing until `onMount` has set `setContacts`.
SportsListSearchScreenView.navigationOptions = ({ navigation, screenProps }: ViewProps): ScreenOptions => {
  const { strings } = screenProps.language;
  const { setContacts = () => {} } = navigation.params;
  const { navConfirmIcon } = screenProps.theme.theme.imageTheme;
  return {
    title: strings('search'),
    right: <HeaderButton image={navConfirmIcon} label={strings('confirm')} onPress={setContacts} />,
  };
};
