/*
 * Lists the sports that a card can show and passes a tapped one to the model, which returns it to
 * the previous screen and closes this one. The model starts loading when it is mounted. If that
 * fails, an error takes the place of the list, and its retry runs the same loading method again.
 */
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { translateIfKey } from '../../../i18n/lookup';
import { type QuickCardCommonSportParams, QuickCardCommonSportScreen } from './QuickCardCommonSportScreen';

type Props = ScreenComponentProps<QuickCardCommonSportParams>;

const sportTypeUtil = new WatchSportTypeUtil();

export function QuickCardCommonSportScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new QuickCardCommonSportScreen(navigation));
  // An empty list alone is no error, as it is also empty during the first loading. Only
  // `hasFailed` shows the error, and a retry clears it before the request starts.
  const { sportDataList, loading, hasFailed } = state;
  const { theme } = screenProps.theme;
  return (
    <Page isScrollable={!hasFailed}>
      {hasFailed && (
        <EmptyList
          image={theme.imageTheme.flatListSearchEmptyIcon}
          title=""
          onRetry={model._onGetCommonSportList}
        />
      )}
      <ListCard>
        {sportDataList.map((sport) => (
          <ListRow
            key={sport.key}
            icon={sportTypeUtil._onChangeSportTypeImage(sport.key, theme)}
            title={translateIfKey(sport.key)}
            rightElement={null}
            onPress={() => model._onClickSport(sport)}
          />
        ))}
      </ListCard>
      <CommonLoadingView show={loading} loadindText={screenProps.language.strings('loading')} />
    </Page>
  );
}

// The title is looked up from the screen properties, so it follows the language they carry.
QuickCardCommonSportScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('sportsList'),
});
