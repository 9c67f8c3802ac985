/*
 * Shows a scrolling list of month calendars and renders only those near the visible part. Grids
 * and heights are computed for all months first, so that a month outside the range can be an empty
 * view of the right size. The scroll position drives both the choice of rendered months and the
 * check for being at the top. A pull, wheel turn or key press there calls `onLoadMore`, and when
 * the parent then passes one month more, `useScrollToAddedMonth` moves the list to it.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { PullToRefresh } from '../../app/widgets/PullToRefresh';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import { formatMonthTitle } from '../period/periods';
import { getCalendarHeight, MonthCalendar } from './MonthCalendar';
import { createMonthGrid, type DayItem, getMonthKey, type Month } from './monthGrid';
import { useScrollUpAtTop } from './useScrollUpAtTop';

interface MonthListProps {
  /** From the earliest to the latest. */
  months: readonly Month[];
  /** Height of one week. */
  rowHeight: number;
  renderDay: (day: DayItem) => ReactNode;
  onLoadMore: () => void;
}

const gap = 16;

/** Shows months below each other. Pulling the list down at its top adds an earlier month. */
export function MonthList({ months, rowHeight, renderDay, onLoadMore }: MonthListProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  const { bottom } = useSafeAreaInsets();
  useToday();
  // Built again at each render, so that `isToday` and `isEnable` match the clock.
  const monthGrids = months.map(createMonthGrid);
  const monthHeights = monthGrids.map((weeks) => getCalendarHeight({ weeks, rowHeight }));
  const listRef = useRef<ScrollView>(null);
  useScrollToAddedMonth(listRef, monthHeights);
  // A ref, because the exact position changes with every scroll event and must not cause a render
  // each time.
  const scrollY = useRef(0);
  const scrollUpHandlers = useScrollUpAtTop(() => scrollY.current <= 0, onLoadMore);
  // Number of whole window heights scrolled. React skips the update while the number stays the
  // same, so months are chosen anew only when the list passes a multiple of the window height.
  const [scrolledWindowHeights, setScrolledWindowHeights] = useState(0);
  const isNearVisibleMonths = (index: number) => {
    // Adds up the heights and gaps of all months above. The gap must equal the one in the list
    // style, or the computed positions drift away from the real ones.
    const top = monthHeights.slice(0, index).reduce((sum, monthHeight) => sum + monthHeight + gap, 0);
    const bottom = top + (monthHeights[index] ?? 0);
    // With a window height of 800 and a scroll position of 1700, the number is 2, so months
    // between 800 and 3200 are rendered while 1700 to 2500 is visible.
    return (
      bottom > (scrolledWindowHeights - 1) * WINDOW_HEIGHT &&
      top < (scrolledWindowHeights + 2) * WINDOW_HEIGHT
    );
  };
  return (
    <View {...scrollUpHandlers} style={styles.frame}>
      <PullToRefresh
        ref={listRef}
        isRefreshing={false}
        onRefresh={onLoadMore}
        onScroll={({ nativeEvent }) => {
          scrollY.current = nativeEvent.contentOffset.y;
          setScrolledWindowHeights(Math.floor(scrollY.current / WINDOW_HEIGHT));
        }}
        scrollEventThrottle={16}
        spinnerBackground={colorTheme.viewBackgroundColor}
        showsVerticalScrollIndicator={false}
        style={{ backgroundColor: colorTheme.backGroundColor }}
        contentContainerStyle={[styles.list, { paddingBottom: bottom + 24 }]}
      >
        {months.map((month, index) => (
          // Months that aren't near the visible ones are only empty space.
          <View key={getMonthKey(month)} style={{ height: monthHeights[index] }}>
            {isNearVisibleMonths(index) && (
              <MonthCalendar
                title={formatMonthTitle(month, language)}
                weeks={monthGrids[index] ?? []}
                rowHeight={rowHeight}
                renderDay={renderDay}
              />
            )}
          </View>
        ))}
      </PullToRefresh>
    </View>
  );
}

/** Keeps the visible months in place when a month is added above them, and then scrolls up to the new month. */
function useScrollToAddedMonth(
  listRef: React.RefObject<ScrollView | null>,
  monthHeights: readonly number[],
): void {
  const previousMonthCount = useRef(monthHeights.length);
  // Has no dependency list and so runs after every render, but does nothing unless the number of
  // months has changed. As a layout effect, it corrects the position before the new month is
  // painted.
  useLayoutEffect(() => {
    if (monthHeights.length === previousMonthCount.current) return;
    previousMonthCount.current = monthHeights.length;
    // The jump must come before the animation. With a first month of 308 it goes to 308 + 16 =
    // 324, where the formerly first month now begins.
    listRef.current?.scrollTo({ y: (monthHeights[0] ?? 0) + gap, animated: false });
    listRef.current?.scrollTo({ y: 0, animated: true });
  });
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  list: { alignItems: 'stretch', paddingHorizontal: 24, gap },
});
