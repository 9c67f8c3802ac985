/*
 * Lists the clocks of the watch, each with its day, hour difference and time, and offers buttons
 * to add and delete them. The model reads the list when the screen opens and supplies `nowDate`,
 * from which every row is recalculated when the time changes. The rows share the model's swipe
 * group, so scrolling or adding a clock closes an open row.
 */
import { StyleSheet, View } from 'react-native';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { SwipeRow } from '../../../app/widgets/SwipeRow';
import { Text } from '../../../app/widgets/Text';
import { formatZoneDifference, formatZoneTime, getOffsetHours } from '../../../platform/dates/worldClock';
import { ClockTime } from '../ClockTime';
import { type WorldClockParams, WorldClockScreen } from './WorldClockScreen';

type Props = ScreenComponentProps<WorldClockParams>;

export function WorldClockScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new WorldClockScreen(navigation));
  const { worldClockList, nowDate, loading } = state;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings, languageId } = screenProps.language;
  const { rowTextStyle } = useReadingDirection();
  // True before the first response as well as for an empty list. Cities that the app doesn't know
  // are already filtered out, so a watch that has only such cities counts as empty too.
  const isEmpty = !worldClockList?.length;
  // After a failed first read, `worldClockList` is still undefined, so the empty view gets
  // `readClocks` for another attempt. After a successful read without cities it's an array, and
  // there is nothing to retry.
  return (
    <Page
      isScrollable={!isEmpty}
      onScroll={model.swipeGroup.closeOpenRow}
      footer={
        <FooterButton icon={imageTheme.deviceAlarmAddIcon} text={strings('addTo')} onPress={model.addClock} />
      }
    >
      {isEmpty && !loading && (
        <EmptyList
          image={imageTheme.deviceWorldClockEmptyIcon}
          title={strings('no_world_clock').toUpperCase()}
          onRetry={worldClockList ? undefined : model.readClocks}
        />
      )}
      {worldClockList?.map((clock, index) => {
        // The offset depends on the date: Adelaide has 10.5 hours in January but 9.5 in July.
        // `timeSet` is used if the phone doesn't know the zone name. Both texts of the row use
        // this one value, so they can't contradict each other.
        const offsetHours = getOffsetHours(clock.zoneName, clock.timeSet, nowDate);
        return (
          <SwipeRow
            // biome-ignore lint/suspicious/noArrayIndexKey: a watch may have a city twice
            key={`${clock.id} ${index}`}
            itemName={strings(clock.city)}
            swipeGroup={model.swipeGroup}
            onDelete={() => model.onDelete(clock)}
          >
            <View style={styles.texts}>
              <Text style={[textTheme.flatListItemTitle, rowTextStyle]}>{strings(clock.city)}</Text>
              <Text style={[textTheme.flatListItemSectionTitle, rowTextStyle]}>
                {formatZoneDifference(offsetHours, languageId)}
              </Text>
            </View>
            <ClockTime time={formatZoneTime(offsetHours, nowDate)} />
          </SwipeRow>
        );
      })}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

WorldClockScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('world_clock').toUpperCase(),
});

const styles = StyleSheet.create({ texts: { flex: 1, gap: 4 } });
