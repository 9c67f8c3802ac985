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
      range: { min: 0, max: MAX_HEART_RATE },
      hasAxisLine: true,
      getTooltip: (index) => `${labels[index]}\n${formatRates(bars[index])}`,
    }),
    series: [
      { ...barSeries, silent: true, itemStyle: { color: 'transparent' }, data: bars.map(({ from }) => from) },
      {
        ...barSeries,
        itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: 3 },
        data: bars.map(getBarHeight),
      },
    ],
  };
}

/** Returns the height of a bar. It's at least 1, so that an hour with a single reading is visible. */
function getBarHeight({ from, to }: HeartRateBar): number | undefined {
  if (to === undefined) return undefined;
  return from > 0 ? Math.max(to - from, 1) : to;
}

function formatRates({ from, to }: HeartRateBar = { index: 0, from: 0 }): string {
  if (!to) return '_';
  return from > 0 ? `${from} - ${to}` : String(to);
}
