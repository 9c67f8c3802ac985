import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { translateIfKey } from '../../../i18n/lookup';
import { type QuickCardCommonSportParams, QuickCardCommonSportScreen } from './QuickCardCommonSportScreen';

type Input = ScreenInput<QuickCardCommonSportParams>;

const util = new WatchSportTypeUtil();

export function QuickCardCommonSportScreenView({ navigation, screenProps }: Input) {
  const [model, state] = useScreenModel(() => new QuickCardCommonSportScreen(navigation));
  const { sportDataList, loading, failure } = state;
  const { theme } = screenProps.theme;
  return (
    <Page isScrolled={!failure}>
      {failure && <EmptyList picture={theme.imageTheme.flatListSearchEmptyIcon} title={failure} />}
      <ListCard>
        {sportDataList.map((sport) => (
          <ListRow
            key={sport.key}
            icon={util._onChangeSportTypeImage(sport.key, theme)}
            title={translateIfKey(sport.key)}
            right={null}
            onPress={() => model._onClickSport(sport)}
          />
        ))}
      </ListCard>
      <CommonLoadingView show={loading} loadindText={screenProps.language.strings('loading')} />
    </Page>
  );
}

QuickCardCommonSportScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('sportsList'),
});
