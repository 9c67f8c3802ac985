/*
 * Lays out one month as a card with a title, a row of weekday names and one row per week. The
 * caller supplies the weeks and draws the days, so the card only takes care of positions. Its
 * height follows from the number of weeks alone, which lets `MonthList` reserve the space without
 * rendering the card.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import type { DayItem } from './monthGrid';

interface MonthCalendarProps {
  title: string;
  weeks: readonly (readonly DayItem[])[];
  /** Height of one week. */
  rowHeight: number;
  /**
   * Called only for cells whose day is above 0. Blank cells stay in the row as empty views, so
   * that the other days keep their columns.
   */
  renderDay: (day: DayItem) => ReactNode;
}

/**
 * The order must match the cells of `createMonthGrid`, whose weeks start on Monday.
 */
const weekdayKeys = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;
const headerHeight = 86;
const footerHeight = 12;

/**
 * Five weeks of 42 give 86 + 5 * 42 + 12 = 308. The styles below use the same header and footer
 * constants, so a new vertical margin or padding in the card must be added here too.
 */
export const getCalendarHeight = ({ weeks, rowHeight }: Pick<MonthCalendarProps, 'weeks' | 'rowHeight'>) =>
  headerHeight + weeks.length * rowHeight + footerHeight;

/** Shows the weeks of a month below the names of the weekdays. */
export function MonthCalendar({ title, weeks, rowHeight, renderDay }: MonthCalendarProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}>
      <View style={styles.head}>
        <Text accessibilityRole="header" style={[textTheme.dateYearAndMonthTitle, styles.title]}>
          {title}
        </Text>
        <View style={styles.week}>
          {weekdayKeys.map((weekdayKey) => (
            <Text key={weekdayKey} numberOfLines={1} style={[textTheme.dateWeekTitle, styles.weekday]}>
              {language.strings(weekdayKey)}
            </Text>
          ))}
        </View>
      </View>
      {weeks.map((week, weekIndex) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: cells never change their position
        <View key={weekIndex} style={[styles.week, { height: rowHeight }]}>
          {week.map((day, weekdayIndex) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: cells never change their position
            <View key={weekdayIndex} style={styles.cell}>
              {day.day > 0 && renderDay(day)}
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * Weekday names and day cells have the same width and are spread in the same way, which keeps each
 * name above its column.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 20, paddingHorizontal: 12, paddingBottom: footerHeight },
  head: { height: headerHeight, justifyContent: 'space-evenly' },
  title: { marginLeft: 8 },
  week: { flexDirection: 'row', justifyContent: 'space-between' },
  weekday: { width: 34, textAlign: 'center' },
  cell: { width: 34, alignItems: 'center' },
});
