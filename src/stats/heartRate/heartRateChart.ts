import type { EChartsCoreOption } from 'echarts/core';
import { partLabel } from '../chart/labels';
import { chartFrame, type Look } from '../chart/options';
import type { DateType } from '../period/DateType';
import type { HeartRateBar } from './heartRateFigures';

const HIGHEST = 200;

/** Bars that float between the lowest and the highest heart rate of an hour, or stand for an average. */
export function heartRateChart(bars: readonly HeartRateBar[], type: DateType, look: Look): EChartsCoreOption {
  const labels = bars.map((bar) => partLabel(type, bar));
  const bar = { type: 'bar', stack: 'heart rate', barWidth: 3 };
  return {
    ...chartFrame(look, {
      labels,
      range: { min: 0, max: HIGHEST },
      hasAxisLine: true,
      tooltip: (index) => `${labels[index]}\n${rates(bars[index])}`,
    }),
    series: [
      { ...bar, silent: true, itemStyle: { color: 'transparent' }, data: bars.map(({ from }) => from) },
      {
        ...bar,
        itemStyle: { color: look.colorTheme.fromSeriesItemColor, borderRadius: 3 },
        data: bars.map(height),
      },
    ],
  };
}

/** The only reading of an hour must be seen, too. */
function height({ from, to }: HeartRateBar): number | undefined {
  if (to === undefined) return undefined;
  return from > 0 ? Math.max(to - from, 1) : to;
}

function rates({ from, to }: HeartRateBar = { index: 0, from: 0 }): string {
  if (!to) return '_';
  return from > 0 ? `${from} - ${to}` : String(to);
}
