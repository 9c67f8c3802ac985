/*
 * Draws a search field above a list of cities and hands the chosen city back to the screen that
 * opened it. Typed text goes to `_onStartSearch`, which stores the text and the matching cities
 * together, and that state redraws both the field and the list. A tap on a row goes to
 * `_onWorldClockItem`, which pops this screen before it runs the callback from the route
 * parameters.
 */
import { StyleSheet } from 'react-native';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CardList } from '../../../app/widgets/CardList';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { SearchField } from '../../../app/widgets/SearchField';
import { type AddWorldClockParams, AddWorldClockScreen } from './AddWorldClockScreen';

type Props = ScreenComponentProps<AddWorldClockParams>;

export function AddWorldClockScreenView({ navigation, screenProps }: Props) {
  const [model, { searchText, searchRecords }] = useScreenModel(() => new AddWorldClockScreen(navigation));
  // Needed only for the order in `getSubtitle`. With a time zone of GMT+4, the subtitle becomes
  // "GMT+4 U.A.E" instead of "U.A.E GMT+4". The comparison is made with the translated country
  // name, so a translation in another script keeps the normal order.
  const { isRightToLeft } = useReadingDirection();
  const { strings } = screenProps.language;
  /**
   * Returns the country and the time zone. In right-to-left languages, Latin letters have to come last to appear in the
   * right place.
   */
  const getSubtitle = (country: string, timeZone: string) =>
    isRightToLeft && country === 'U.A.E' ? `${timeZone} ${country}` : `${country} ${timeZone}`;
  // The state starts with all cities, so the list is filled before the user types. "No result"
  // appears only after a search without matches.
  return (
    <Page isScrollable={false} style={styles.page}>
      <SearchField
        value={searchText}
        onChange={model._onStartSearch}
        placeholder={strings('world_clock_search_tips')}
      />
      {searchRecords.length === 0 ? (
        <EmptyList
          image={screenProps.theme.theme.imageTheme.flatListSearchEmptyIcon}
          title={strings('dial_search_empty').toUpperCase()}
        />
      ) : (
        <CardList
          items={searchRecords}
          getKey={({ id }) => String(id)}
          renderRow={(city) => (
            <ListRow
              title={strings(city.city)}
              subtitle={getSubtitle(strings(city.country), city.timeZone)}
              rightElement={null}
              onPress={() => model._onWorldClockItem(city)}
            />
          )}
        />
      )}
    </Page>
  );
}

AddWorldClockScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('select_city'),
});

const styles = StyleSheet.create({ page: { paddingTop: 16 } });
