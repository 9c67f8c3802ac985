/*
 * Draws the workout history as one flat list in which each month's head is followed by its
 * workouts, if the month is unfolded. The model holds the state and decides when to load; the view
 * turns its months into list items on each render, computes their places and hands taps and
 * scrolling back to it. The heights used for the places have to match what the cards and rows
 * really take up, or the list would jump and leave gaps.
 */
import { ActivityIndicator, FlatList, type NativeScrollEvent, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { translateIfKey } from '../../i18n/lookup';
import { TryAgain } from '../TryAgain';
import type { ExerciseHistoryItem, ExerciseHistorySection } from '../workoutRecords';
import { CommonSportListSelectView } from './CommonSportListSelectView';
import { type HistoryParams, HomeExerciseHistoryScreen, type SportTab } from './HomeExerciseHistoryScreen';
import { foldedHeight, MonthCard } from './MonthCard';
import { WorkoutRow, workoutRowHeight } from './WorkoutRow';

interface ListItem {
  key: string;
  section: ExerciseHistorySection;
  /** None for the head of the month. */
  row?: ExerciseHistoryItem;
  /**
   * Both are left out for a month's head. The row of a month's only workout is first and last at
   * once.
   */
  isFirst?: boolean;
  isLast?: boolean;
}

/**
 * A folded month gives its head alone, an unfolded one with three workouts gives four items. A
 * row's key starts with its month's key, which keeps it apart from the heads, whose key is the
 * month's alone.
 */
const itemsOf = (months: readonly ExerciseHistorySection[], unfolded: readonly string[]): ListItem[] =>
  months.flatMap((section) => {
    const rows = unfolded.includes(section.key) ? section.data : [];
    return [
      { key: section.key, section },
      ...rows.map((row, index) => ({
        key: `${section.key} ${row.identifier}`,
        section,
        row,
        isFirst: index === 0,
        isLast: index === rows.length - 1,
      })),
    ];
  });

/** By these the list knows its length without drawing all of it. */
function placesOf(items: readonly ListItem[]) {
  // The running sum of the heights so far. Two folded months of 131 each lie at 0 and 131, and a
  // row after them starts at 262. The first row of a month is measured separately, since its
  // height may differ from that of the others.
  let offset = 0;
  return items.map(({ row, isFirst }, index) => {
    const length = row ? workoutRowHeight(isFirst) : foldedHeight;
    offset += length;
    return { index, length, offset: offset - length };
  });
}

/**
 * True when less than a tenth of the visible height is left below: on a list 800 high, from under
 * 80 on. It is also true when the content is shorter than the list. It stays true for further
 * scroll events near the end, which does no harm, as the model starts no second request for a
 * sport that is still loading.
 */
const isNearEnd = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) =>
  contentSize.height - contentOffset.y - layoutMeasurement.height < 0.1 * layoutMeasurement.height;

export function HomeExerciseHistoryScreenView({ navigation, screenProps }: ScreenInput<HistoryParams>) {
  const [model, state] = useScreenModel(() => new HomeExerciseHistoryScreen(navigation));
  const { strings } = screenProps.language;
  const { imageTheme, colorTheme } = screenProps.theme.theme;
  // Both are getters that read the model's current state. The months may be fewer than the tab's
  // sections, because the last one is held back while more of it may come.
  const { tab, months } = model;
  const items = itemsOf(months, tab.unfolded);
  // Has the same order and length as the items, so the list can look up a place by the item's
  // index.
  const places = placesOf(items);
  return (
    <Page
      isScrolled={false}
      foot={
        <FootButton
          icon={imageTheme.homeStatisticsIcon}
          text={strings('statistics')}
          onPress={model._toStatisScreen}
        />
      }
    >
      <FlatList
        data={items}
        getItemLayout={(_, index) => places[index] ?? { index, length: 0, offset: 0 }}
        // A month may have hundreds of workouts: only those near the screen are drawn.
        windowSize={5}
        showsVerticalScrollIndicator={false}
        onLayout={({ nativeEvent }) => model.fit(Math.floor(nativeEvent.layout.height / foldedHeight))}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => isNearEnd(nativeEvent) && model.loadMore()}
        renderItem={({ item }) =>
          item.row ? (
            <WorkoutRow {...item} row={item.row} onPress={model.openWorkout} />
          ) : (
            <MonthCard
              month={item.section}
              isUnfolded={tab.unfolded.includes(item.key)}
              onPress={model.fold}
            />
          )
        }
        contentContainerStyle={styles.content}
        ListFooterComponentStyle={styles.foot}
        ListFooterComponent={<ListFoot tab={tab} isWaiting={model.isWaiting} onRetry={model.load} />}
      />
      <CommonSportListSelectView
        visible={state.showMoreListData}
        sportListData={state.sportKeys}
        onConfirmClick={model.chooseSport}
        onCancelClick={model.closeSports}
      />
      <CommonLoadingView
        show={tab.isOpening}
        loadindText={strings('loading')}
        indicatorColor={colorTheme.accentColor}
      />
    </Page>
  );
}

interface ListFootProps {
  tab: SportTab;
  isWaiting: boolean;
  onRetry: () => void;
}

/** What follows the months, or stands in their place. */
function ListFoot({ tab, isWaiting, onRetry }: ListFootProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  // The order matters. A failure comes first, because the model loads no further pages by itself
  // after one and the user needs the button. Waiting comes before the empty picture, which would
  // otherwise show before the first page has arrived.
  if (tab.hasFailed) return <TryAgain onRetry={onRetry} />;
  if (isWaiting) return <ActivityIndicator color={colorTheme.accentColor} style={styles.spinner} />;
  if (tab.sections.length > 0) return null;
  return (
    <EmptyList picture={imageTheme.flatListSearchEmptyIcon} title={language.strings('no_data_for_now')} />
  );
}

// The header lies outside the model and reaches it only through the navigation's params. The model
// puts its sport there after a choice, which changes the title, and on mounting the function that
// opens the sport menu. Until then the button does nothing.
HomeExerciseHistoryScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<HistoryParams>): ScreenOptions => ({
  title: translateIfKey(navigation.getParam('sportKey', 'all')),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navMoreIcon}
      label={screenProps.language.strings('common_sports_title')}
      onPress={() => navigation.getParam('editSport')?.()}
    />
  ),
});

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  foot: { flexGrow: 1 },
  spinner: { marginVertical: 24 },
});
