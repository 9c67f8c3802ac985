/*
 * Builds ECharts options for sleep: a bar chart with the minutes of each day or month, and a pie
 * of the sleep stage ratios. Both functions only return option objects and take their colours from
 * the look they are given.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Strings } from '../../i18n/lookup';
import { partLabel } from '../chart/labels';
import { chartFrame, type Look } from '../chart/options';
import type { SleepTotal } from '../functionStatistics';
import { DateType } from '../period/DateType';
import type { SleepBar } from './sleepFigures';
import { percentage, sleepStages } from './sleepStages';

/** How long each day or month was slept. */
export function sleepChart(bars: readonly SleepBar[], type: DateType, look: Look): EChartsCoreOption {
  const labels = bars.map((bar) => partLabel(type, bar));
  return {
    ...chartFrame(look, {
      labels,
      // The tooltip gets the position of a bar. It fits both arrays because labels are mapped from
      // bars in the same order.
      tooltip: (index) => `${labels[index]}\n${bars[index]?.minutes} ${Strings('minutes')}`,
    }),
    series: {
      type: 'bar',
      barWidth: type === DateType.dateType_month ? 5 : 15,
      itemStyle: { color: look.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      data: bars.map(({ minutes }) => minutes),
    },
  };
}

/**
 * Slices follow the order of sleepStages, without labels, animation or reaction to touch.
 */
export function stagePie(total: SleepTotal, { colorTheme }: Look): EChartsCoreOption {
  return {
    animation: false,
    series: {
      type: 'pie',
      radius: '100%',
      silent: true,
      label: { show: false },
      data: sleepStages.map(({ ratio, color }) => ({
        value: percentage(total[ratio]),
        itemStyle: { color: colorTheme[color] },
      })),
    },
  };
}
