/*
 * Lays out one daily goal as a chart with its title and icon on top, and below it two boxes of
 * equal width for the current value and the target. The reached value is formatted once, and the
 * same text goes to the current box and to the chart's description for screen readers. The
 * component keeps no state; what it shows comes from its props, the theme and the language.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { Text } from '../../app/widgets/Text';
import { _onNumberWithCommas } from '../../platform/texts';
import { StatisticsChart } from '../chart/StatisticsChart';
import { NO_VALUE } from '../Headline';

interface GoalCardProps {
  title: string;
  icon: ImageSourcePropType;
  unit: string;
  /**
   * The chart stays blank while this is undefined.
   */
  option: EChartsCoreOption | undefined;
  /**
   * Puts "No data" over the chart. It doesn't affect the two boxes, which depend on `reachedValue`
   * and `goal`.
   */
  isEmpty: boolean;
  /**
   * Undefined means that there is no value to show, which differs from 0, a day without progress.
   */
  reachedValue: number | undefined;
  goal: number;
}

/** Shows one of the daily goals: a chart of the progress in each hour, the value reached so far, and the goal. */
export function GoalCard({ title, icon, unit, option, isEmpty, reachedValue, goal }: GoalCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // Compares with undefined instead of testing for a falsy value, so that a reached value of 0
  // appears as a number and not as `NO_VALUE`.
  const reachedText = reachedValue === undefined ? NO_VALUE : _onNumberWithCommas(reachedValue);
  return (
    <View style={styles.goal}>
      <View style={[styles.chart, { backgroundColor: colorTheme.viewBackgroundColor2 }]}>
        <StatisticsChart
          option={option}
          isEmpty={isEmpty}
          height={228}
          accessibilityLabel={`${title}: ${reachedText} ${unit}`}
        />
        <View style={styles.head}>
          <Text accessibilityRole="header" style={textTheme.textTitle1}>
            {title}
          </Text>
          <Image source={icon} style={styles.icon} />
        </View>
      </View>
      <View style={styles.pair}>
        <GoalValue
          title={strings('current')}
          value={reachedText}
          unit={unit}
          backgroundColor={colorTheme.todayTargetCurrentBgColor}
          textColor={colorTheme.todayTargetCurrentTextColor}
        />
        <GoalValue
          title={strings('target')}
          value={_onNumberWithCommas(goal)}
          unit={unit}
          backgroundColor={colorTheme.viewBackgroundColor}
          textColor={colorTheme.todayTargetTextColor}
        />
      </View>
    </View>
  );
}

interface GoalValueProps {
  title: string;
  value: string;
  unit: string;
  backgroundColor: string;
  textColor: string;
}

/**
 * The box is a single accessible element, so a screen reader reads title, value and unit together
 * instead of stopping at each text.
 */
function GoalValue({ title, value, unit, backgroundColor, textColor }: GoalValueProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  // Value and unit are separate texts in a row, so their order has to be reversed explicitly for
  // right-to-left languages.
  const { isRightToLeft } = useReadingDirection();
  const colorStyle = { color: textColor };
  return (
    <View accessible style={[styles.valueCard, { backgroundColor }]}>
      <Text style={[textTheme.textTitle1, colorStyle]}>{title.toUpperCase()}</Text>
      <View style={[styles.valueAndUnit, isRightToLeft && styles.rightToLeft]}>
        <Text style={[textTheme.textTitle8, styles.value, colorStyle]}>{value}</Text>
        <Text style={[textTheme.textTitle1, colorStyle]}>{unit}</Text>
      </View>
    </View>
  );
}

/**
 * The head lies over the chart instead of above it, so the plot has to leave room. With the top
 * margin of `createBaseChartOption`, 25% of the height of 228, the plot starts at 57, below the
 * icon, which ends at 16 + 24 = 40.
 */
const styles = StyleSheet.create({
  goal: { marginHorizontal: 20, gap: 20 },
  chart: { borderRadius: 20, overflow: 'hidden' },
  head: {
    position: 'absolute',
    top: 16,
    left: 20,
    right: 20,
    flexDirection: 'row',
    justifyContent: 'space-between',
  },
  icon: { width: 24, height: 24 },
  pair: { flexDirection: 'row', gap: 20 },
  valueCard: { flex: 1, minHeight: 111, borderRadius: 20, padding: 16, justifyContent: 'space-between' },
  // If a unit doesn't fit next to its value, it moves to the next line as a whole.
  valueAndUnit: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 },
  rightToLeft: { flexDirection: 'row-reverse' },
  value: { fontSize: 32 },
});
