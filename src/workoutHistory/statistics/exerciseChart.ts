/*
 * Converts the bars of a period into an ECharts option. Labels and values are parallel arrays, and
 * the tooltip uses the index of a bar to read both.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { formatDistance } from '../../platform/distances';
import { type ChartTheme, createBaseChartOption } from '../../stats/chart/baseChartOption';
import { formatIntervalLabel } from '../../stats/chart/chartLabels';
import { DateType } from '../../stats/period/DateType';
import type { ExerciseStatistics } from './exerciseStatistics';

/** Creates a chart with a bar for each part of the period, in the user's unit. */
export function createExerciseChart(
  { bars, hasDistances }: Pick<ExerciseStatistics, 'bars' | 'hasDistances'>,
  type: DateType,
  unit: string,
  theme: ChartTheme,
): EChartsCoreOption {
  const labels = bars.map((bar) =>
    type === DateType.dateType_all ? bar.startTime : formatIntervalLabel(type, bar),
  );
  // formatDistance returns text, but the chart needs numbers.
  const values = bars.map(({ value }) => (hasDistances ? Number(formatDistance(value)) : value));
  // The longest value sets the margin for the axis labels, so a longest value of 1.5 gives 13%.
  // The 0 covers an empty list, for which Math.max would return -Infinity.
  const maxValueLength = Math.max(0, ...values.map((value) => String(value).length));
  return {
    ...createBaseChartOption(theme, {
      labels,
      leftMargin: `${maxValueLength + 10}%`,
      getTooltip: (index) => `${labels[index]}\n${values[index]} ${unit}`,
    }),
    series: [
      {
        type: 'bar',
        name: unit,
        data: values,
        barMaxWidth: 15,
        itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      },
    ],
  };
}
