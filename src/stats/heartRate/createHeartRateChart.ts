import type { EChartsCoreOption } from 'echarts/core';
import { type ChartTheme, createBaseChartOption } from '../chart/baseChartOption';
import { formatIntervalLabel } from '../chart/chartLabels';
import type { DateType } from '../period/DateType';
import type { HeartRateBar } from './summarizeHeartRates';

const MAX_HEART_RATE = 200;
const BAR_WIDTH = 3;

/**
 * Creates a bar chart. For a day, each bar shows the range of heart rates in one hour. For a longer period, each bar
 * shows the average of a day or month.
 */
export function createHeartRateChart(
  bars: readonly HeartRateBar[],
  type: DateType,
  theme: ChartTheme,
): EChartsCoreOption {
  const labels = bars.map((bar) => formatIntervalLabel(type, bar));
  const barSeries = { type: 'bar', stack: 'heart rate', barWidth: BAR_WIDTH };
  return {
    ...createBaseChartOption(theme, {
      labels,
      valueRange: { min: 0, max: MAX_HEART_RATE },
      hasXAxisLine: true,
      getTooltip: (index) => `${labels[index]}\n${formatRates(bars[index])}`,
    }),
    series: [
      {
        ...barSeries,
        silent: true,
        itemStyle: { color: 'transparent' },
        data: bars.map(({ bottom }) => bottom),
      },
      {
        ...barSeries,
        // An hour with a single heart rate has a dot. Otherwise, it would be nearly invisible.
        barMinHeight: BAR_WIDTH,
        itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: BAR_WIDTH },
        // For an hour without heart rates, `undefined` leaves the place empty. The value 0 would be shown as a dot.
        data: bars.map(({ bottom, top }) => (top ? top - bottom : undefined)),
      },
    ],
  };
}

function formatRates({ bottom, top }: HeartRateBar = { index: 0, bottom: 0 }): string {
  if (!top) return '_';
  return bottom > 0 ? `${bottom} - ${top}` : String(top);
}
