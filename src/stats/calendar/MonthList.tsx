import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { PullToRefresh } from '../../app/widgets/PullToRefresh';
import { height } from '../../platform/windowSize';
import { calendarHeight, MonthCalendar } from './MonthCalendar';
import { type DayItem, type Month, monthGrid, monthKey } from './monthGrid';
import { useUpwardTurns } from './useUpwardTurns';

interface MonthListProps {
  /** The earliest first. */
  months: readonly Month[];
  monthTitle: (month: Month) => string;
  /** The height of a week. */
  rowHeight: number;
  renderDay: (day: DayItem) => ReactNode;
  onPull: () => void;
}

const gap = 16;

/** Calendars of months, one below the other. A pull at the top asks for one more. */
export function MonthList({ months, monthTitle, rowHeight, renderDay, onPull }: MonthListProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const { bottom } = useSafeAreaInsets();
  useToday();
  const grids = months.map(monthGrid);
  const heights = grids.map((weeks) => calendarHeight({ weeks, rowHeight }));
  const list = useRef<ScrollView>(null);
  useKeptPlace(list, heights);
  const offset = useRef(0);
  const turns = useUpwardTurns(() => offset.current <= 0, onPull);
  const [screensAbove, setScreensAbove] = useState(0);
  const isNear = (index: number) => {
    const top = heights.slice(0, index).reduce((sum, each) => sum + each + gap, 0);
    const end = top + (heights[index] ?? 0);
    return end > (screensAbove - 1) * height && top < (screensAbove + 2) * height;
  };
  return (
    <View {...turns} style={styles.frame}>
      <PullToRefresh
        ref={list}
        isRefreshing={false}
        onRefresh={onPull}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y;
          setScreensAbove(Math.floor(offset.current / height));
        }}
        scrollEventThrottle={16}
        spinnerBackground={colorTheme.viewBackgroundColor}
        showsVerticalScrollIndicator={false}
        style={{ backgroundColor: colorTheme.backGroundColor }}
        contentContainerStyle={[styles.list, { paddingBottom: bottom + 24 }]}
      >
        {months.map((month, index) => (
          // Out of sight, a month only takes its place.
          <View key={monthKey(month)} style={{ height: heights[index] }}>
            {isNear(index) && (
              <MonthCalendar
                title={monthTitle(month)}
                weeks={grids[index] ?? []}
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

/** What the user looks at stays in place when a month is added above it; then the list moves up to the new one. */
function useKeptPlace(list: React.RefObject<ScrollView | null>, heights: readonly number[]): void {
  const count = useRef(heights.length);
  useLayoutEffect(() => {
    if (heights.length === count.current) return;
    count.current = heights.length;
    list.current?.scrollTo({ y: (heights[0] ?? 0) + gap, animated: false });
    list.current?.scrollTo({ y: 0, animated: true });
  });
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  list: { alignItems: 'stretch', paddingHorizontal: 24, gap },
});
