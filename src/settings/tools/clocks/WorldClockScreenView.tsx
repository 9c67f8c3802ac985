import { StyleSheet, View } from 'react-native';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FootButton } from '../../../app/widgets/FootButton';
import { Page } from '../../../app/widgets/Page';
import { SwipeRow } from '../../../app/widgets/SwipeRow';
import { Text } from '../../../app/widgets/Text';
import { formatZoneTime, zoneLabel } from '../../../platform/dates/worldClock';
import { ClockTime } from '../ClockTime';
import { type WorldClockParams, WorldClockScreen } from './WorldClockScreen';

type Input = ScreenInput<WorldClockParams>;

export function WorldClockScreenView({ navigation, screenProps }: Input) {
  const [model, state] = useScreenModel(() => new WorldClockScreen(navigation));
  const { worldClockList, nowDate, loading } = state;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings, languageId } = screenProps.language;
  const { lineStyle } = useReadingDirection();
  const isEmpty = !worldClockList?.length;
  return (
    <Page
      isScrolled={!isEmpty}
      onScroll={model.rows.close}
      foot={<FootButton icon={imageTheme.deviceAlarmAddIcon} text={strings('addTo')} onPress={model.add} />}
    >
      {isEmpty && !loading && (
        <EmptyList
          picture={imageTheme.deviceWorldClockEmptyIcon}
          title={strings('no_world_clock').toUpperCase()}
          onRetry={worldClockList ? undefined : model.read}
        />
      )}
      {worldClockList?.map((clock, index) => (
        <SwipeRow
          // biome-ignore lint/suspicious/noArrayIndexKey: a watch may have a city twice
          key={`${clock.id} ${index}`}
          name={strings(clock.city)}
          rows={model.rows}
          onDelete={() => model.onDelete(clock)}
        >
          <View style={styles.texts}>
            <Text style={[textTheme.flatListItemTitle, lineStyle]}>{strings(clock.city)}</Text>
            <Text style={[textTheme.flatListItemSectionTitle, lineStyle]}>
              {zoneLabel(clock.timeSet, languageId)}
            </Text>
          </View>
          <ClockTime time={formatZoneTime(clock.timeSet, nowDate)} />
        </SwipeRow>
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

WorldClockScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('world_clock').toUpperCase(),
});

const styles = StyleSheet.create({ texts: { flex: 1, gap: 4 } });
