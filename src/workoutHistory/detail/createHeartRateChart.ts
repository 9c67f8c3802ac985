/*
 * Builds a line chart option with a fixed range from 0 to 200 by adding the heart rate series to
 * the shared base option.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { type ChartTheme, createBaseChartOption } from '../../stats/chart/baseChartOption';
import { formatClockTime } from '../../stats/chart/chartLabels';
import { getHeartRateSamples, type MotionRecordDetail } from './workoutDetail';

const MAX_HEART_RATE = 200;

export function createHeartRateChart(detail: MotionRecordDetail, theme: ChartTheme): EChartsCoreOption {
  // Labels, data and tooltip all use this filtered list, so one index means the same sample in
  // each.
  const samples = getHeartRateSamples(detail).filter(({ logTime }) => logTime);
  // Keeps the part after the first space. Without a space, indexOf returns -1 and the whole text
  // is used.
  const labels = samples.map(({ logTime }) => formatClockTime(logTime.slice(logTime.indexOf(' ') + 1)));
  const color = theme.colorTheme.fromSeriesItemLineColor;
  return {
    ...createBaseChartOption(theme, {
      labels,
      valueRange: { min: 0, max: MAX_HEART_RATE },
      getTooltip: (index) => `${labels[index]}\n${samples[index]?.value}`,
    }),
    series: [
      {
        type: 'line',
        data: samples.map(({ value }) => value),
        lineStyle: { width: 2, color },
        itemStyle: { color },
        // Hide the dots if there are many, because they would look like a thick line.
        showSymbol: samples.length < 60,
      },
    ],
  };
}
