/*
 * Draws the calendar card: the status of the selected day, a legend, the month with its pages of
 * days, and the button that marks periods. The card keeps no state of its own. The month, the
 * cycle and the selected day come in as props, and taps and page changes go out through callbacks,
 * so the card changes only when its parent passes new values. The status row and the day grid are
 * both calculated from the same `cycleData`, so they agree on the phase of a day.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { PillButton } from '../../app/widgets/PillButton';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { getMonthKey, type Month } from '../../stats/calendar/monthGrid';
import { DateDisplayTextComponent } from '../../stats/period/DateDisplayTextComponent';
import { DateType } from '../../stats/period/DateType';
import type { Cycle } from './cycleConfig';
import { getMarkButton } from './cycleMarks';
import { addMonths, type CalendarCycleData, type DayItem, getDayItem } from './dayItems';
import { formatDay, getDayStyle, legendEntries } from './dayStyles';
import { dateToEpochDay, type EpochDay, getCurrentEpochDay } from './epochDays';
import { MonthDays } from './MonthDays';
import { MonthPager } from './MonthPager';

interface CyclesCalendarProps {
  /**
   * The month number is zero-based, as in `Date`: `{ year: 2024, month: 0 }` is January 2024.
   */
  month: Month;
  cycle: Cycle;
  selectedDay: EpochDay;
  onSelectDay: (day: EpochDay) => void;
  /** Called when the user taps the button that marks or unmarks the selected day. */
  onToggleMark: () => void;
  /**
   * Gets the new month itself, not the offset from the one shown.
   */
  onMonthChangeCallback: (year: number, month: number) => void;
  onPickMonth: () => void;
}

/** Shows a month with the cycle phase of each day, and the button that marks periods. */
export function CyclesCalendarComponent(props: CyclesCalendarProps) {
  const { month, cycle, selectedDay, onSelectDay, onMonthChangeCallback, onPickMonth } = props;
  const { theme } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  const today = dateToEpochDay(new Date(useToday()));
  // The cycle has no `startDay` until the watch has sent its data, so today stands in for it. The
  // default replaces only undefined: a `startDay` of 0 would be kept.
  const { config, marks, startDay = today } = cycle;
  const cycleData: CalendarCycleData = { ...config, marks, startDay };
  // The arrows pass -1 or 1, and the pager passes its own offset. Both count from the month in the
  // props, so the parent must store the new month before the next change.
  const changeMonth = (monthOffset: number) => {
    const newMonth = addMonths(month, monthOffset);
    onMonthChangeCallback(newMonth.year, newMonth.month);
  };
  // The pager draws neighbouring months through the same `renderPage`, but only the page with
  // offset 0 gets a tap handler. That handler ignores taps while the pager isn't idle, so a touch
  // during a page change doesn't select a day.
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}>
      <DayStatusRow day={getDayItem(selectedDay, cycleData)} />
      <Legend />
      <View style={styles.monthName}>
        <DateDisplayTextComponent
          type={DateType.dateType_month}
          showDate={new Date(month.year, month.month).getTime()}
          allowsFuture
          onPrevious={() => changeMonth(-1)}
          onNext={() => changeMonth(1)}
          onOpenCalendar={onPickMonth}
        />
      </View>
      <Weekdays />
      <MonthPager
        width={GRID_WIDTH}
        height={GRID_HEIGHT}
        pageKey={getMonthKey(month)}
        onPageChange={changeMonth}
        renderPage={(monthOffset, isIdle) => (
          <MonthDays
            month={addMonths(month, monthOffset)}
            cycleData={cycleData}
            selectedDay={selectedDay}
            onSelect={monthOffset === 0 ? (day) => isIdle && onSelectDay(day) : undefined}
          />
        )}
      />
      <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
      <MarkRow {...props} />
    </View>
  );
}

/**
 * Shows the word for today or the formatted date, with the status of that day at the right. The
 * polite live region lets Android's screen reader announce a new status after the user selects
 * another day, without moving the focus.
 */
function DayStatusRow({ day }: { day: DayItem }) {
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  return (
    <View style={styles.row}>
      <Text style={textTheme.flatListItemTitle}>
        {day.isToday ? language.strings('vitality_today') : formatDay(day.day, language)}
      </Text>
      <Text accessibilityLiveRegion="polite" style={textTheme.flatListItemRightTitle}>
        {day.cycleStatusTips}
      </Text>
    </View>
  );
}

/**
 * The style from `getDayStyle` comes after `styles.dot`, so it wins where both set the same
 * property. Entries that don't fit wrap onto the next line, and a title that is too long is cut to
 * one line.
 */
function Legend() {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <View style={styles.legend}>
      {legendEntries.map(({ type, titleKey }) => (
        <View key={type} style={styles.entry}>
          <View style={[styles.dot, getDayStyle(type, colorTheme)]} />
          <Text numberOfLines={1} style={[textTheme.dateWeekTitle, styles.entryTitle]}>
            {language.strings(titleKey)}
          </Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The order is that of the columns, so the week starts on Monday.
 */
const weekdayKeys = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;

function Weekdays() {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={styles.week}>
      {weekdayKeys.map((weekdayKey) => (
        <Text
          key={weekdayKey}
          numberOfLines={1}
          style={[theme.theme.textTheme.dateWeekTitle, styles.weekday]}
        >
          {language.strings(weekdayKey)}
        </Text>
      ))}
    </View>
  );
}

/**
 * Days after today have no button, because a period can't be marked in advance; the title stays.
 * The text of the button depends on the selected day, the marks and the period length.
 * `onToggleMark` gets no day: the parent applies it to the selected day that it holds.
 */
function MarkRow({ cycle: { config, marks }, selectedDay, onToggleMark }: CyclesCalendarProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <View style={[styles.row, styles.markRow]}>
      <Text style={textTheme.flatListItemTitle}>{language.strings('record_cycles')}</Text>
      {selectedDay <= getCurrentEpochDay() && (
        <View style={styles.button}>
          <PillButton
            text={language.strings(getMarkButton(selectedDay, marks, config.period).textKey)}
            textStyle={textTheme.buttonTitle}
            color={colorTheme.accentColor}
            onPress={onToggleMark}
          />
        </View>
      )}
    </View>
  );
}

/**
 * The card's style and `GRID_WIDTH` share these two values, so that the pages stay as wide as the
 * inside of the card.
 */
const margin = 20;
const padding = 12;
/**
 * In a window 360 wide, this is 360 - 2 * (20 + 12) = 296.
 */
const GRID_WIDTH = WINDOW_WIDTH - 2 * (margin + padding);
/** The same for all months, so that the layout doesn't jump: months have four to six weeks. */
const GRID_HEIGHT = 6 * 42;

/**
 * `markRow` is applied after `row`, so its minimum height of 68 replaces 56.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: margin, paddingHorizontal: padding, borderRadius: 20 },
  row: {
    minHeight: 56,
    paddingHorizontal: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    paddingHorizontal: 8,
    columnGap: 8,
    rowGap: 4,
  },
  monthName: { paddingLeft: 8 },
  entry: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 4 },
  entryTitle: { flexShrink: 1 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center' },
  divider: { height: 1, marginTop: 8 },
  markRow: { minHeight: 68 },
  button: { flexDirection: 'row', flexShrink: 1, minWidth: 140 },
});
