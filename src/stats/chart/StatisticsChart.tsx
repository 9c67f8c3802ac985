import type { EChartsCoreOption } from 'echarts/core';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Chart } from '../../app/widgets/chart/Chart';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';

interface StatisticsChartProps {
  /** The chart stays blank if this is undefined. */
  option: EChartsCoreOption | undefined;
  /** Whether to show "No data". Leave it out while the data is still loading. */
  isEmpty?: boolean;
  height?: number;
  /** Describes the chart's content to screen readers. */
  accessibilityLabel: string;
  /** Explanation of the colours, shown below the chart. */
  legend?: ReactNode;
}

export const chartWidth = WINDOW_WIDTH - 40;

export function StatisticsChart(props: StatisticsChartProps) {
  const { option, isEmpty, height = 278, accessibilityLabel, legend } = props;
  const { theme, language } = useDynamicsContext();
  return (
    <View style={{ height }}>
      <View accessible accessibilityRole="image" accessibilityLabel={accessibilityLabel}>
        <Chart option={option} width={chartWidth} height={height} />
      </View>
      {isEmpty && (
        <View style={styles.empty}>
          <Text style={theme.theme.textTheme.textTitle1}>{language.strings('no_data')}</Text>
        </View>
      )}
      {legend && <View style={styles.legend}>{legend}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  legend: { position: 'absolute', right: 20, bottom: 12, flexDirection: 'row', gap: 12 },
});
