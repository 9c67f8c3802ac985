/*
 * Draws a card in which a chart fades while data loads and a label names the period.
 * `SevenDayChart` gets the finished chart option from its caller and derives just the label from
 * `lastDay`. `getLeftMargin` serves the code that builds such an option.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { addDays, formatDate } from '../../platform/dates/calendar';
import { phone } from '../../platform/phone';
import { StatisticsChart } from '../chart/StatisticsChart';
import { FadeWhileLoading } from '../FadeWhileLoading';

interface SevenDayChartProps {
  /** As YYYY-MM-DD. */
  lastDay: string;
  option: EChartsCoreOption | undefined;
  isEmpty: boolean;
  accessibilityLabel: string;
  isLoading: boolean;
}

/** Shows a chart, with the first and the last of its days above it. */
export function SevenDayChart({
  lastDay,
  option,
  isEmpty,
  accessibilityLabel,
  isLoading,
}: SevenDayChartProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // Six days back plus the last day itself make seven: if the 15th is the last day, the label
  // starts with the 9th.
  const firstAndLastDay = [addDays(lastDay, -6), lastDay].map((day) => formatDate(day, 'YYYY-MM-DD'));
  // The chart's key is `lastDay`, so another day mounts a new chart instead of updating the old
  // one.
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
      <FadeWhileLoading isLoading={isLoading}>
        <StatisticsChart
          key={lastDay}
          option={option}
          isEmpty={isEmpty}
          accessibilityLabel={accessibilityLabel}
        />
      </FadeWhileLoading>
      <Text style={[textTheme.textTitle1, styles.days]}>{firstAndLastDay.join('~')}</Text>
    </View>
  );
}

/** Returns the chart's left margin, which depends on the number of digits of the largest value. */
export function getLeftMargin(values: readonly number[]): string {
  // A largest value of 120 has 3 digits, which gives 13% on iOS and 18% elsewhere. Without the
  // check for an empty list, `Math.max()` would return -Infinity, whose text has nine characters.
  const digitCount = values.length > 0 ? String(Math.max(...values)).length : 0;
  return `${digitCount + (phone.os === 'ios' ? 10 : 15)}%`;
}

/**
 * The label is positioned absolutely, so it takes no space and lies over the card's top left
 * corner.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  days: { position: 'absolute', top: 20, left: 20 },
});
