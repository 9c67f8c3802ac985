/*
 * Shows the workout history as one flat list, where the card of an expanded month is followed by a
 * row for each of its workouts. Each render flattens the model's visible months into items and
 * computes their positions from fixed heights, so those heights must match what the cards and rows
 * really take up. Layout and scroll events go to the model, which decides whether to load another
 * page, and the footer shows how that went. The header shares no component state with the list and
 * reaches the model through the navigation parameters.
 */
import { ActivityIndicator, FlatList, type NativeScrollEvent, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { translateIfKey } from '../../i18n/lookup';
import { RetryMessage } from '../RetryMessage';
import type { ExerciseHistoryItem, ExerciseHistorySection } from '../workoutRecords';
import { CommonSportListSelectView } from './CommonSportListSelectView';
import { type HistoryParams, HomeExerciseHistoryScreen, type WorkoutList } from './HomeExerciseHistoryScreen';
import { MONTH_CARD_HEIGHT, MonthCard } from './MonthCard';
import { getWorkoutRowHeight, WorkoutRow } from './WorkoutRow';

interface ListItem {
  /**
   * The key of the month for a card, and that key plus the workout's identifier for a row. This
   * keeps cards and rows apart in the same list.
   */
  key: string;
  section: ExerciseHistorySection;
  /** Undefined for the card of the month itself. */
  row?: ExerciseHistoryItem;
  /**
   * Also affects the height of the row, because the first one has a margin above it.
   */
  isFirst?: boolean;
  isLast?: boolean;
}

const createListItems = (
  months: readonly ExerciseHistorySection[],
  expandedMonthKeys: readonly string[],
): ListItem[] =>
  months.flatMap((section) => {
    // A collapsed month gives just its card. An expanded month with three workouts gives four
    // items: the card, a row with `isFirst`, a plain row and a row with `isLast`. A single workout
    // has both flags.
    const rows = expandedMonthKeys.includes(section.key) ? section.data : [];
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

/** Returns the position and height of each item, so that the list knows its length without rendering all items. */
function getItemLayouts(items: readonly ListItem[]) {
  // Running total of the heights so far. A card (131), a first row (80), another row (72) and the
  // next card start at 0, 131, 211 and 283. The total already includes the item when its result is
  // built, so its length is subtracted again.
  let offset = 0;
  return items.map(({ row, isFirst }, index) => {
    const length = row ? getWorkoutRowHeight(isFirst) : MONTH_CARD_HEIGHT;
    offset += length;
    return { index, length, offset: offset - length };
  });
}

/**
 * True when less than a tenth of the visible height is left below. With 2000 of content in a list
 * 700 high, that is from an offset just above 1230. It stays true for several scroll events in a
 * row, which is harmless because the model ignores requests while one is running.
 */
const isNearEnd = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) =>
  contentSize.height - contentOffset.y - layoutMeasurement.height < 0.1 * layoutMeasurement.height;

/**
 * The layout handler divides the list's height by that of a month card and rounds down: 700 / 131
 * gives 5 months, so the model loads pages until more than 5 are visible or the last page is
 * reached. The retry button calls `loadNextPage` directly, because the model's automatic loading
 * stops after a failure.
 */
export function HomeExerciseHistoryScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<HistoryParams>) {
  const [model, state] = useScreenModel(() => new HomeExerciseHistoryScreen(navigation));
  const { strings } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  const { selectedList, visibleMonths } = model;
  // Built from `visibleMonths`, not from the loaded sections, because the model holds back a last
  // month that may be incomplete. The layouts must come from this same array, as the list looks
  // them up by index.
  const items = createListItems(visibleMonths, selectedList.expandedMonthKeys);
  const itemLayouts = getItemLayouts(items);
  return (
    <Page
      isScrollable={false}
      footer={
        <FooterButton
          icon={imageTheme.homeStatisticsIcon}
          text={strings('statistics')}
          onPress={model._toStatisScreen}
        />
      }
    >
      <FlatList
        data={items}
        getItemLayout={(_, index) => itemLayouts[index] ?? { index, length: 0, offset: 0 }}
        // Render only the workouts near the screen, because a month may have hundreds.
        windowSize={5}
        showsVerticalScrollIndicator={false}
        onLayout={({ nativeEvent }) =>
          model.setMonthsPerScreen(Math.floor(nativeEvent.layout.height / MONTH_CARD_HEIGHT))
        }
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => isNearEnd(nativeEvent) && model.loadMore()}
        renderItem={({ item: { key, section, row, isFirst, isLast } }) =>
          row ? (
            <WorkoutRow row={row} isFirst={isFirst} isLast={isLast} onPress={model.openWorkout} />
          ) : (
            <MonthCard
              month={section}
              isExpanded={selectedList.expandedMonthKeys.includes(key)}
              onPress={model.toggleMonth}
            />
          )
        }
        contentContainerStyle={styles.content}
        ListFooterComponentStyle={styles.footer}
        ListFooterComponent={
          <ListFooter
            workoutList={selectedList}
            isLoadingVisible={model.isLoadingVisible}
            onRetry={model.loadNextPage}
          />
        }
      />
      <CommonSportListSelectView
        visible={state.showMoreListData}
        sportListData={state.sportKeys}
        onConfirmClick={model.selectSport}
        onCancelClick={model.closeSportMenu}
      />
      <CommonLoadingView show={selectedList.isFirstLoad} loadindText={strings('loading')} />
    </Page>
  );
}

interface ListFooterProps {
  workoutList: WorkoutList;
  isLoadingVisible: boolean;
  onRetry: () => void;
}

/** Shown below the months, or instead of them. */
function ListFooter({ workoutList, isLoadingVisible, onRetry }: ListFooterProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  // The failure comes first, since `hasFailed` stays set until a request succeeds. The retry
  // message therefore also stays during a retry.
  if (workoutList.hasFailed) return <RetryMessage onRetry={onRetry} />;
  if (isLoadingVisible) return <ActivityIndicator color={colorTheme.accentColor} style={styles.spinner} />;
  if (workoutList.sections.length > 0) return null;
  // Reached only when the last page has been loaded without any workouts.
  return <EmptyList image={imageTheme.flatListSearchEmptyIcon} title={language.strings('no_data_for_now')} />;
}

// Gets no model, so it reads what the model has put into the navigation parameters. The title is
// that of all sports until a sport is selected, and a tap on the button does nothing until the
// model has set `editSport`.
HomeExerciseHistoryScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<HistoryParams>): ScreenOptions => ({
  title: translateIfKey(navigation.getParam('sportKey', 'all')),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navMoreIcon}
      label={screenProps.language.strings('common_sports_title')}
      onPress={() => navigation.getParam('editSport')?.()}
    />
  ),
});

/**
 * Content that is shorter than the list grows to its full height, and the footer takes the space
 * that the items leave.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  footer: { flexGrow: 1 },
  spinner: { marginVertical: 24 },
});
