import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { SearchField } from '../../app/widgets/SearchField';
import { nameOfSport } from './SportRow';
import { SportSections } from './SportSections';
import { type SportsListSearchParams, SportsListSearchScreen } from './SportsListSearchScreen';
import { matching } from './sportSelection';

type Input = ScreenInput<SportsListSearchParams>;

export function SportsListSearchScreenView({ navigation }: Input) {
  const [model, { sections, searchText }] = useScreenModel(() => new SportsListSearchScreen(navigation));
  return (
    <Page>
      <SearchField value={searchText} onChange={model.search} />
      <SportSections sections={matching(sections, searchText, nameOfSport)} isEdit onTap={model.tap} />
    </Page>
  );
}

SportsListSearchScreenView.navigationOptions = ({ navigation, screenProps }: Input): ScreenOptions => {
  const { strings } = screenProps.language;
  const { setContacts = () => {} } = navigation.params;
  const { navConfirmIcon } = screenProps.theme.theme.imageTheme;
  return {
    title: strings('search'),
    right: <HeaderButton image={navConfirmIcon} label={strings('confirm')} onPress={setContacts} />,
  };
};
