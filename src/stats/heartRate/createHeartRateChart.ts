import type { EChartsCoreOption } from 'echarts/core';
import { type ChartTheme, createBaseChartOption } from '../chart/baseChartOption';
import { formatIntervalLabel } from '../chart/chartLabels';
import type { DateType } from '../period/DateType';
import type { HeartRateBar } from './summarizeHeartRates';

const MAX_HEART_RATE = 200;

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
  const barSeries = { type: 'bar', stack: 'heart rate', barWidth: 3 };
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
        itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: 3 },
        data: bars.map(getBarHeight),
      },
    ],
  };
}

/** Returns the height of a bar. It's at least 1, so that an hour with a single reading is visible. */
function getBarHeight({ bottom, top }: HeartRateBar): number | undefined {
  if (top === undefined) return undefined;
  return bottom > 0 ? Math.max(top - bottom, 1) : top;
}

function formatRates({ bottom, top }: HeartRateBar = { index: 0, bottom: 0 }): string {
  if (!top) return '_';
  return bottom > 0 ? `${bottom} - ${top}` : String(top);
}
