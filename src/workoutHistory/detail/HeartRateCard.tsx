/*
 * Turns the details of a workout into a chart option and shows it under a title with an icon. The
 * minimum and maximum rate are passed on as the chart's accessibility label.
 */
import { useMemo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { chartWidth, StatisticsChart } from '../../stats/chart/StatisticsChart';
import { createHeartRateChart } from './createHeartRateChart';
import type { MotionRecordDetail } from './workoutDetail';

/** Shows a chart of the heart rate. It's empty until the details have been loaded. */
export function HeartRateCard({ detail }: { detail: MotionRecordDetail | undefined }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const title = language.strings('heart_rate');
  // Undefined details are passed on as an undefined option. The memo keeps the same option object
  // when the parent renders again with the same details and theme.
  const option = useMemo(() => detail && createHeartRateChart(detail, theme.theme), [detail, theme]);
  // Missing details or a missing heart rate give "0 - 0" in the label.
  const { min = 0, max = 0 } = detail?.heartRate ?? {};
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
      <View style={styles.title}>
        <Text style={textTheme.textTitle1}>{title}</Text>
        <Image source={imageTheme.homeCardHeartRateIcon} style={styles.icon} />
      </View>
      <StatisticsChart option={option} accessibilityLabel={`${title}: ${min} - ${max}`} />
    </View>
  );
}

/**
 * The title is positioned absolutely, so it lies over the chart and takes no height from it.
 */
const styles = StyleSheet.create({
  card: { width: chartWidth, height: 278, alignSelf: 'center', borderRadius: 20, overflow: 'hidden' },
  title: {
    position: 'absolute',
    top: 16,
    left: 16,
    right: 16,
    flexDirection: 'row',
    justifyContent: 'space-between',
  },
  icon: { width: 24, height: 24 },
});
