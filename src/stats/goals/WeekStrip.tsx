/*
 * Shows the seven days around the selected one as a group of radio buttons, each with its weekday
 * and small goal rings. The week is derived from the selected date alone, and the progress is
 * matched to it by position. A tap only reports the day, and the caller changes the selection by
 * passing a new date.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { addDays, formatDate } from '../../platform/dates/calendar';
import { getWeekOf } from '../../platform/dates/periods';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { getMonthName } from '../period/periods';
import type { GoalProgress } from './goals';
import { TodayTargetCirleView } from './TodayTargetCirleView';

interface WeekStripProps {
  /** From Monday to Sunday. */
  dailyProgress: readonly GoalProgress[];
  /** As YYYY-MM-DD. */
  selectedDate: string;
  /**
   * Gets the day in the same format as `selectedDate`.
   */
  onSelect: (day: string) => void;
}

export const smallRingSizes = { size: 30, circleWidth: 3, clearance: 1 };
const gap = 4;
const margin = 20;
/**
 * Seven days share the width left by two margins and six gaps. A window of 375 gives (375 - 40 -
 * 24) / 7, about 44. The flex layout sizes the days itself, so this number serves only to fit the
 * weekday's font size and must follow changes to the layout.
 */
const dayWidth = (WINDOW_WIDTH - 2 * margin - 6 * gap) / 7;

/** Shows the week of the selected day, with the goal rings of each day. */
export function WeekStrip({ dailyProgress, selectedDate, onSelect }: WeekStripProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const monday = getWeekOf(selectedDate).start;
  // Index 0 has to be Monday, since `dailyProgress` is read with the same index. For 2024-03-31, a
  // Sunday, the week starts on 2024-03-25.
  const week = Array.from({ length: 7 }, (_, index) => addDays(monday, index));
  return (
    <View accessibilityRole="radiogroup" style={styles.strip}>
      {week.map((date, index) => {
        const day = formatDate(date, 'YYYY-MM-DD');
        // Comparing the formatted days ignores the time of day, which two `Date` objects would
        // not.
        const isSelected = day === selectedDate;
        const backgroundColor = isSelected
          ? colorTheme.todayTargetSelBgColor
          : colorTheme.todayTargetUnSelBgColor;
        const textStyle = isSelected ? textTheme.todayTargetTextSelStyle : textTheme.todayTargetTextUnStyle;
        const weekday = language.strings(DateTimeChangeTool.instance._onChangeWeekday(date.getDay()));
        return (
          <Pressable
            key={day}
            accessibilityRole="radio"
            accessibilityLabel={`${weekday}, ${getMonthName(date)} ${date.getDate()}`}
            aria-checked={isSelected}
            onPress={() => onSelect(day)}
            style={[styles.day, { backgroundColor }]}
          >
            <Text
              numberOfLines={1}
              style={[textStyle, { fontSize: getTextFontSize(weekday, textStyle, dayWidth) }]}
            >
              {weekday}
            </Text>
            <TodayTargetCirleView
              datasource={dailyProgress[index]}
              circleSize={smallRingSizes}
              isHideImage
              isToday={isSelected}
            />
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', marginHorizontal: margin, gap },
  day: { flex: 1, alignItems: 'center', gap: 6, paddingVertical: 8, borderRadius: 12 },
});
