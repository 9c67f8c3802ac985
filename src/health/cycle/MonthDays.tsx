import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { isSameDay } from '../../platform/dates/calendar';
import type { Month } from '../../stats/calendar/monthGrid';
import { dayLabel, discStyle, inkOf, legend } from './cycleLooks';
import { type CycleRules, calendarDays, type DayItem, getDayItem } from './dayItems';

interface MonthDaysProps {
  month: Month;
  rules: CycleRules;
  selectedDay: Date;
  /** Without it the days are drawn plainly: they are on their way into view or out of it. */
  onSelect?: (day: Date) => void;
}

/** The weeks of a month, from Monday on. */
export function MonthDays({ month, rules, selectedDay, onSelect }: MonthDaysProps) {
  const { theme } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const days = calendarDays(month);
  const weeks = Array.from({ length: days.length / 7 }, (_, week) => days.slice(week * 7, week * 7 + 7));
  return (
    <View accessibilityRole={onSelect && 'radiogroup'} style={styles.month}>
      {weeks.map((week) => (
        <View key={week[0]?.getTime()} style={styles.week}>
          {week.map((date) =>
            onSelect ? (
              <Day
                key={date.getTime()}
                day={getDayItem(date, rules)}
                isSelected={isSameDay(date, selectedDay)}
                isOutside={date.getMonth() !== month.month}
                onSelect={onSelect}
              />
            ) : (
              <View key={date.getTime()} style={styles.cell}>
                <Text style={[textTheme.faqUnSelectedTitle, { color: colorTheme.differentMonthTextColor }]}>
                  {date.getDate()}
                </Text>
              </View>
            ),
          )}
        </View>
      ))}
    </View>
  );
}

interface DayProps {
  day: DayItem;
  isSelected: boolean;
  /** It belongs to the month before or behind. */
  isOutside: boolean;
  onSelect: (day: Date) => void;
}

function Day({ day, isSelected, isOutside, onSelect }: DayProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme: colors, textTheme } = theme.theme;
  const { date, type, isToday, cycleStatusTips } = day;
  const title = legend.find((entry) => entry.type === type)?.title;
  const label = [
    isToday && language.strings('vitality_today'),
    dayLabel(date, language),
    title && language.strings(title),
    cycleStatusTips,
  ];
  const ring = isToday ? colors.viewBackgroundColor8 : isSelected && colors.flatListItemDividerColor2;
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label.filter(Boolean).join(', ')}
      aria-checked={isSelected}
      onPress={() => onSelect(date)}
      style={styles.cell}
    >
      <View style={[styles.ring, ring ? { borderColor: ring } : undefined]}>
        <View
          style={[
            styles.disc,
            discStyle(type, colors),
            type === 'none' && isSelected && { backgroundColor: colors.rapidSleepViewColor },
          ]}
        >
          <Text style={[textTheme.faqUnSelectedTitle, { color: inkOf(type, isSelected, isOutside, colors) }]}>
            {date.getDate()}
          </Text>
        </View>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  week: { flex: 1, flexDirection: 'row' },
  month: { flex: 1 },
  cell: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  ring: {
    width: 38,
    height: 38,
    borderRadius: 19,
    borderWidth: 1,
    borderColor: 'transparent',
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
});
