/*
 * Builds the ECharts option for a bar chart with one bar per day. Labels and values are parallel
 * arrays in the order of `days`, so one index finds both.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Strings } from '../../i18n/lookup';
import { formatDate, isSameDay } from '../../platform/dates/calendar';
import { type ChartTheme, createBaseChartOption } from '../chart/baseChartOption';
import { getLeftMargin } from '../sevenDays/SevenDayChart';
import type { ScoreSummary } from './summarizeScores';

export function createScoreChart(days: ScoreSummary['days'], theme: ChartTheme): EChartsCoreOption {
  // Today is found by the clock, not by position, so seven earlier days get dates only.
  const labels = days.map(({ date }) =>
    isSameDay(date, Date.now()) ? Strings('vitality_today') : formatDate(date, 'MM/DD'),
  );
  const values = days.map(({ points }) => points);
  return {
    ...createBaseChartOption(theme, {
      labels,
      showsEveryLabel: true,
      valueRange: { min: 0 },
      leftMargin: getLeftMargin(values),
      // Gives two lines, such as "Today" above "3.1".
      getTooltip: (index) => `${labels[index]}\n${values[index]}`,
    }),
    series: {
      type: 'bar',
      barWidth: 15,
      itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      data: values,
    },
  };
}
