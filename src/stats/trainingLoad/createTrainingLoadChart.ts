/*
 * Turns the entries of a training load summary into a line chart option, with the theme's base
 * option as its foundation. Labels and loads are parallel lists, so one index finds both.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { formatDate } from '../../platform/dates/calendar';
import { type ChartTheme, createBaseChartOption } from '../chart/baseChartOption';
import { getLeftMargin } from '../sevenDays/SevenDayChart';
import type { TrainingLoadSummary } from './TrainingLoadScreen';

export function createTrainingLoadChart(
  entries: TrainingLoadSummary['entries'],
  theme: ChartTheme,
): EChartsCoreOption {
  // Timestamps may arrive as strings: '1773000000000' becomes a number, while '2026-03-10' gives
  // NaN and is passed on as text.
  const labels = entries.map(({ logTime }) => formatDate(Number(logTime) || logTime, 'MM/DD'));
  const loads = entries.map(({ trainingLoad }) => trainingLoad);
  // Without loads, Math.max would return -Infinity, so the axis then ends at 100.
  return {
    ...createBaseChartOption(theme, {
      labels,
      valueRange: { min: 0, max: loads.length > 0 ? Math.max(...loads) : 100 },
      leftMargin: getLeftMargin(loads),
      bottomMargin: '20%',
      getTooltip: (index) => `${labels[index]}\n${loads[index]}`,
    }),
    series: {
      type: 'line',
      // With a single point, there is no line to see.
      showSymbol: loads.length === 1,
      itemStyle: { color: theme.colorTheme.fromSeriesItemColor },
      data: loads,
    },
  };
}
