/*
 * Lays out the days of a month as rows of seven cells and reports which day is tapped. The month
 * is expanded into epoch days, cut into weeks, and each day is paired with its cycle data just
 * before its cell is drawn. Selection is not stored here: a tap only calls `onSelect`, and the
 * highlight moves once the parent passes a new `selectedDay`. Without `onSelect`, the cells are
 * bare numbers and the cycle data is not read.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import type { Month } from '../../stats/calendar/monthGrid';
import { type CalendarCycleData, type DayItem, getCalendarDays, getDayItem } from './dayItems';
import { formatDay, getDayStyle, getDayTextColor, legendEntries } from './dayStyles';
import { type EpochDay, epochDayToDate } from './epochDays';

interface MonthDaysProps {
  /**
   * Its `month` counts from 0, because it is compared with `getMonth()` to find the days of
   * neighbouring months.
   */
  month: Month;
  cycleData: CalendarCycleData;
  /**
   * If this day is not in the shown weeks, no cell is checked.
   */
  selectedDay: EpochDay;
  /** Leave it out for a month that is sliding in or out of view. Its days are then shown in plain gray. */
  onSelect?: (day: EpochDay) => void;
}

/** Shows the weeks of a month, starting on Monday. */
export function MonthDays({ month, cycleData, selectedDay, onSelect }: MonthDaysProps) {
  const { theme } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const days = getCalendarDays(month);
  // The number of days must be a multiple of 7. For 35 days this gives 5 weeks, the second one
  // being indexes 7 to 13. A remainder would be dropped, because `Array.from` rounds a fractional
  // length down.
  const weeks = Array.from({ length: days.length / 7 }, (_, week) => days.slice(week * 7, week * 7 + 7));
  return (
    <View accessibilityRole={onSelect && 'radiogroup'} style={styles.month}>
      {weeks.map((week) => (
        <View key={week[0]} style={styles.week}>
          {week.map((day) =>
            onSelect ? (
              <DayCell
                key={day}
                item={getDayItem(day, cycleData)}
                isSelected={day === selectedDay}
                isOutsideMonth={epochDayToDate(day).getMonth() !== month.month}
                onSelect={onSelect}
              />
            ) : (
              <View key={day} style={styles.cell}>
                <Text style={[textTheme.faqUnSelectedTitle, { color: colorTheme.differentMonthTextColor }]}>
                  {epochDayToDate(day).getDate()}
                </Text>
              </View>
            ),
          )}
        </View>
      ))}
    </View>
  );
}

interface DayCellProps {
  item: DayItem;
  isSelected: boolean;
  /** Whether the day belongs to the previous or next month. */
  isOutsideMonth: boolean;
  onSelect: (day: EpochDay) => void;
}

function DayCell({ item, isSelected, isOutsideMonth, onSelect }: DayCellProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme: colors, textTheme } = theme.theme;
  const { day, type, isToday, cycleStatusTips } = item;
  // A type without a legend entry gives undefined here. The label filters out such empty parts, so
  // no stray comma is read aloud.
  const legendTitleKey = legendEntries.find((entry) => entry.type === type)?.titleKey;
  const labelParts = [
    isToday && language.strings('vitality_today'),
    formatDay(day, language),
    legendTitleKey && language.strings(legendTitleKey),
    cycleStatusTips,
  ];
  // Today's ring wins over that of the selection. For other unselected days this is false, and the
  // transparent border of `styles.ring` remains, so a cell keeps its size when the selection
  // moves.
  const ringColor = isToday ? colors.viewBackgroundColor8 : isSelected && colors.flatListItemDividerColor2;
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={labelParts.filter(Boolean).join(', ')}
      aria-checked={isSelected}
      onPress={() => onSelect(day)}
      style={styles.cell}
    >
      <View style={[styles.ring, ringColor ? { borderColor: ringColor } : undefined]}>
        <View
          style={[
            styles.disc,
            getDayStyle(type, colors),
            type === 'none' && isSelected && { backgroundColor: colors.rapidSleepViewColor },
          ]}
        >
          <Text
            style={[
              textTheme.faqUnSelectedTitle,
              { color: getDayTextColor(type, isSelected, isOutsideMonth, colors) },
            ]}
          >
            {epochDayToDate(day).getDate()}
          </Text>
        </View>
      </View>
    </Pressable>
  );
}

/**
 * At full size, the ring's 38 minus two borders of 1 leaves 36, so the disc of 32 has a gap of 2
 * on each side.
 */
const styles = StyleSheet.create({
  week: { flex: 1, flexDirection: 'row' },
  month: { flex: 1 },
  cell: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  ring: {
    // Narrow phones have less space for a day. Outside browsers, the height is derived from the width before `maxWidth`
    // limits it, so it needs its own limit.
    width: '100%',
    maxWidth: 38,
    maxHeight: 38,
    aspectRatio: 1,
    borderRadius: 19,
    borderWidth: 1,
    borderColor: 'transparent',
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
});
