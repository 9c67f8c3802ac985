import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { SearchField } from '../../app/widgets/SearchField';
import { Text } from '../../app/widgets/Text';
import { i_search_no_result } from '../../platform/images';
import { nameOfSport } from './SportRow';
import { SportSections } from './SportSections';
import { type SportsListSearchParams, SportsListSearchScreen } from './SportsListSearchScreen';
import { matching } from './sportSelection';

type Input = ScreenInput<SportsListSearchParams>;

export function SportsListSearchScreenView({ navigation, screenProps }: Input) {
  const [model, { sections, searchText }] = useScreenModel(() => new SportsListSearchScreen(navigation));
  const found = matching(sections, searchText, nameOfSport);
  return (
    <Page>
      <SearchField value={searchText} onChange={model.search} />
      <SportSections sections={found} isEdit onTap={model.tap} />
      {found.length === 0 && (
        <View style={styles.empty}>
          <Image source={i_search_no_result} style={styles.emptyIcon} />
          <Text style={screenProps.theme.theme.textTheme.flatListEmptyTitle}>
            {screenProps.language.strings('dial_search_empty')}
          </Text>
        </View>
      )}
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

const styles = StyleSheet.create({
  empty: { marginTop: 120, alignItems: 'center', gap: 20 },
  emptyIcon: { width: 74, height: 74 },
});
