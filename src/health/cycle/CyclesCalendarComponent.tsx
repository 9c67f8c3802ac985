import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { PillButton } from '../../app/widgets/PillButton';
import { Text } from '../../app/widgets/Text';
import { width as windowWidth } from '../../platform/windowSize';
import { type Month, monthKey } from '../../stats/calendar/monthGrid';
import { DateDisplayTextComponent } from '../../stats/period/DateDisplayTextComponent';
import { DateType } from '../../stats/period/DateType';
import type { Cycle } from './cycleConfig';
import { dayLabel, discStyle, legend } from './cycleLooks';
import { type CycleRules, type DayItem, getDayItem, monthBeside } from './dayItems';
import { type Day, dateToDay, today } from './days';
import { MonthDays } from './MonthDays';
import { MonthPager } from './MonthPager';
import { markButton } from './marks';

interface CyclesCalendarProps {
  month: Month;
  cycle: Cycle;
  selectedDay: Day;
  onSelect: (day: Day) => void;
  /** The button for the selected day was tapped. */
  onMark: () => void;
  onMonthChangeCallback: (year: number, month: number) => void;
  onPickMonth: () => void;
}

/** A month in which each day tells its place in the cycle, and the button that marks periods. */
export function CyclesCalendarComponent(props: CyclesCalendarProps) {
  const { month, cycle, selectedDay, onSelect, onMonthChangeCallback, onPickMonth } = props;
  const { theme } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  const today = dateToDay(new Date(useToday()));
  const { config, marks, startDay = today } = cycle;
  const rules: CycleRules = { ...config, marks, startDay };
  const turn = (step: number) => {
    const next = monthBeside(month, step);
    onMonthChangeCallback(next.year, next.month);
  };
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}>
      <StatusBar day={getDayItem(selectedDay, rules)} />
      <Legend />
      <View style={styles.monthName}>
        <DateDisplayTextComponent
          type={DateType.dateType_month}
          showDate={new Date(month.year, month.month).getTime()}
          isEndless
          onPrevious={() => turn(-1)}
          onNext={() => turn(1)}
          onPick={onPickMonth}
        />
      </View>
      <Weekdays />
      <MonthPager
        width={gridWidth}
        height={gridHeight}
        page={monthKey(month)}
        onTurn={turn}
        renderPage={(step, isResting) => (
          <MonthDays
            month={monthBeside(month, step)}
            rules={rules}
            selectedDay={selectedDay}
            onSelect={step === 0 ? (day) => isResting && onSelect(day) : undefined}
          />
        )}
      />
      <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
      <RecordRow {...props} />
    </View>
  );
}

function StatusBar({ day }: { day: DayItem }) {
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  return (
    <View style={styles.row}>
      <Text style={textTheme.flatListItemTitle}>
        {day.isToday ? language.strings('vitality_today') : dayLabel(day.day, language)}
      </Text>
      <Text accessibilityLiveRegion="polite" style={textTheme.flatListItemRightTitle}>
        {day.cycleStatusTips}
      </Text>
    </View>
  );
}

function Legend() {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <View style={styles.legend}>
      {legend.map(({ type, title }) => (
        <View key={type} style={styles.entry}>
          <View style={[styles.dot, discStyle(type, colorTheme)]} />
          <Text numberOfLines={1} style={[textTheme.dateWeekTitle, styles.entryTitle]}>
            {language.strings(title)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const weekdays = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;

function Weekdays() {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={styles.week}>
      {weekdays.map((weekday) => (
        <Text key={weekday} numberOfLines={1} style={[theme.theme.textTheme.dateWeekTitle, styles.weekday]}>
          {language.strings(weekday)}
        </Text>
      ))}
    </View>
  );
}

function RecordRow({ cycle: { config, marks }, selectedDay, onMark }: CyclesCalendarProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <View style={[styles.row, styles.record]}>
      <Text style={textTheme.flatListItemTitle}>{language.strings('record_cycles')}</Text>
      {selectedDay <= today() && (
        <View style={styles.button}>
          <PillButton
            text={language.strings(markButton(selectedDay, marks, config.period).text)}
            textStyle={textTheme.buttonTitle}
            color={colorTheme.accentColor}
            onPress={onMark}
          />
        </View>
      )}
    </View>
  );
}

const margin = 20;
const padding = 12;
const gridWidth = windowWidth - 2 * (margin + padding);
/** Of every month, so that nothing jumps: months have four to six weeks. */
const gridHeight = 6 * 42;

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
  record: { minHeight: 68 },
  button: { flexDirection: 'row', flexShrink: 1, minWidth: 140 },
});
