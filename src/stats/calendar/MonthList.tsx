import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { PullToRefresh } from '../../app/widgets/PullToRefresh';
import { Text } from '../../app/widgets/Text';
import { type DayItem, type Month, monthGrid, monthKey } from './monthGrid';

interface MonthListProps {
  /** The earliest first. */
  months: readonly Month[];
  monthTitle: (month: Month) => string;
  /** The height of a week. */
  rowHeight: number;
  renderDay: (day: DayItem) => ReactNode;
  onPull: () => void;
}

const weekdays = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;
const gap = 16;
const headHeight = 86;
const footHeight = 12;

/** Calendars of months, one below the other. A pull at the top asks for one more. */
export function MonthList({ months, monthTitle, rowHeight, renderDay, onPull }: MonthListProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { bottom } = useSafeAreaInsets();
  useToday();
  const cards = months.map((month) => ({ month, key: monthKey(month), weeks: monthGrid(month) }));
  const list = useRef<ScrollView>(null);
  useKeptPlace(
    list,
    cards.map(({ weeks }) => headHeight + weeks.length * rowHeight + footHeight + gap),
  );
  return (
    <PullToRefresh
      ref={list}
      isRefreshing={false}
      onRefresh={onPull}
      spinnerBackground={colorTheme.viewBackgroundColor}
      showsVerticalScrollIndicator={false}
      style={{ backgroundColor: colorTheme.backGroundColor }}
      contentContainerStyle={[styles.list, { paddingBottom: bottom + 24 }]}
    >
      {cards.map(({ month, key, weeks }) => (
        <View key={key} style={[styles.card, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}>
          <View style={styles.head}>
            <Text accessibilityRole="header" style={[textTheme.dateYearAndMonthTitle, styles.title]}>
              {monthTitle(month)}
            </Text>
            <View style={styles.week}>
              {weekdays.map((weekday) => (
                <Text key={weekday} numberOfLines={1} style={[textTheme.dateWeekTitle, styles.weekday]}>
                  {language.strings(weekday)}
                </Text>
              ))}
            </View>
          </View>
          {weeks.map((week, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
            <View key={row} style={[styles.week, { height: rowHeight }]}>
              {week.map((day, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
                <View key={column} style={styles.cell}>
                  {day.day > 0 && renderDay(day)}
                </View>
              ))}
            </View>
          ))}
        </View>
      ))}
    </PullToRefresh>
  );
}

/** What the user looks at stays in place when a month is added above it; then the list moves up to the new one. */
function useKeptPlace(list: React.RefObject<ScrollView | null>, heights: readonly number[]): void {
  const count = useRef(heights.length);
  useLayoutEffect(() => {
    if (heights.length === count.current) return;
    count.current = heights.length;
    list.current?.scrollTo({ y: heights[0], animated: false });
    list.current?.scrollTo({ y: 0, animated: true });
  });
}

const styles = StyleSheet.create({
  list: { alignItems: 'stretch', paddingHorizontal: 24, gap },
  card: { borderRadius: 20, paddingHorizontal: 12, paddingBottom: footHeight },
  head: { height: headHeight, justifyContent: 'space-evenly' },
  title: { marginLeft: 8 },
  week: { flexDirection: 'row', justifyContent: 'space-between' },
  weekday: { width: 34, textAlign: 'center' },
  cell: { width: 34, alignItems: 'center' },
});
