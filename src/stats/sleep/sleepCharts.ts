/*
 * Turns summarized sleep into ECharts options: bars for the days or months of a longer period, and
 * a pie for the shares of the sleep stages. Nothing is drawn here, and the colours come from the
 * theme passed in.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Strings } from '../../i18n/lookup';
import { type ChartTheme, createBaseChartOption } from '../chart/baseChartOption';
import { formatIntervalLabel } from '../chart/chartLabels';
import type { SleepTotal } from '../healthStatisticsTypes';
import { DateType } from '../period/DateType';
import { parsePercentage, sleepStages } from './sleepStages';
import type { SleepBar } from './summarizeSleep';

/** Creates a chart with the sleep duration of each day or month. */
export function createSleepChart(
  bars: readonly SleepBar[],
  type: DateType,
  theme: ChartTheme,
): EChartsCoreOption {
  const labels = bars.map((bar) => formatIntervalLabel(type, bar));
  return {
    ...createBaseChartOption(theme, {
      labels,
      getTooltip: (index) => `${labels[index]}\n${bars[index]?.minutes} ${Strings('minutes')}`,
    }),
    series: {
      type: 'bar',
      barWidth: type === DateType.dateType_month ? 5 : 15,
      itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      data: bars.map(({ minutes }) => minutes),
    },
  };
}

/**
 * ECharts sizes slices by their share of the sum, so the ratios need not add up to 100. With 20,
 * 54, 10 and 10 the sum is 94, and the first slice takes 20/94, about 21%.
 */
export function createStagePie(total: SleepTotal, { colorTheme }: ChartTheme): EChartsCoreOption {
  return {
    animation: false,
    series: {
      type: 'pie',
      radius: '100%',
      silent: true,
      label: { show: false },
      data: sleepStages.map(({ ratioKey, colorKey }) => ({
        value: parsePercentage(total[ratioKey]),
        itemStyle: { color: colorTheme[colorKey] },
      })),
    },
  };
}
