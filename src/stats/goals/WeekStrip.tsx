import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { isSameDay } from '../../platform/dates/calendar';
import { width } from '../../platform/windowSize';
import { monthName } from '../period/periods';
import type { GoalShares } from './goals';
import { TodayTargetCirleView } from './TodayTargetCirleView';

interface WeekStripProps {
  week: readonly Date[];
  shares: readonly GoalShares[];
  chosen: Date;
  onChoose: (date: Date) => void;
}

export const smallRings = { size: 30, circleWidth: 3, clearance: 1 };
const gap = 4;
const margin = 20;
const dayWidth = (width - 2 * margin - 6 * gap) / 7;

/** The seven days around the chosen one, each with its rings. */
export function WeekStrip({ week, shares, chosen, onChoose }: WeekStripProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <View accessibilityRole="radiogroup" style={styles.strip}>
      {week.map((date, index) => {
        const isChosen = isSameDay(date, chosen);
        const ground = isChosen ? colorTheme.todayTargetSelBgColor : colorTheme.todayTargetUnSelBgColor;
        const style = isChosen ? textTheme.todayTargetTextSelStyle : textTheme.todayTargetTextUnStyle;
        const weekday = language.strings(DateTimeChangeTool.instance._onChangeWeekday(date.getDay()));
        return (
          <Pressable
            key={date.getTime()}
            accessibilityRole="radio"
            accessibilityLabel={`${weekday}, ${monthName(date)} ${date.getDate()}`}
            aria-checked={isChosen}
            onPress={() => onChoose(date)}
            style={[styles.day, { backgroundColor: ground }]}
          >
            <Text numberOfLines={1} style={[style, { fontSize: getTextFontSize(weekday, style, dayWidth) }]}>
              {weekday}
            </Text>
            <TodayTargetCirleView
              datasource={shares[index]}
              circleSize={smallRings}
              isHideImage
              isToday={isChosen}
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
