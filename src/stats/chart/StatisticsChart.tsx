import type { EChartsCoreOption } from 'echarts/core';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Chart } from '../../app/widgets/chart/Chart';
import { width } from '../../platform/windowSize';

interface StatisticsChartProps {
  /** Nothing is drawn without one. */
  option: EChartsCoreOption | undefined;
  height?: number;
  /** What the chart comes down to, for those who can't see it. */
  summary: string;
  /** Explains colours, in the corner below the chart. */
  legend?: ReactNode;
}

export const chartWidth = width - 40;

export function StatisticsChart({ option, height = 278, summary, legend }: StatisticsChartProps) {
  return (
    <View style={{ height }}>
      <View accessible accessibilityRole="image" accessibilityLabel={summary}>
        <Chart option={option} width={chartWidth} height={height} />
      </View>
      {legend && <View style={styles.legend}>{legend}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  legend: { position: 'absolute', right: 20, bottom: 12, flexDirection: 'row', gap: 12 },
});
