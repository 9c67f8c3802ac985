/*
 * Builds the ECharts option for the bars of a period. Labels, values and tooltips keep the order
 * of the bars, so one index fits all three.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { formatDistance } from '../../platform/distances';
import { partLabel } from '../../stats/chart/labels';
import { chartFrame, type Look } from '../../stats/chart/options';
import { DateType } from '../../stats/period/DateType';
import type { ExerciseFigures } from './exerciseFigures';

/** A bar for each part of the period, in the user's unit. */
export function exerciseChart(
  { bars, isDistance }: Pick<ExerciseFigures, 'bars' | 'isDistance'>,
  type: DateType,
  unit: string,
  look: Look,
): EChartsCoreOption {
  const labels = bars.map((bar) => (type === DateType.dateType_all ? bar.startTime : partLabel(type, bar)));
  // formatDistance gives text while the chart draws numbers, so that text must be one that Number
  // can read.
  const values = bars.map(({ value }) => (isDistance ? Number(formatDistance(value)) : value));
  // The 0 keeps an empty list from giving -Infinity. A longest value of 12.34 has 5 characters and
  // makes the left margin 15%.
  const longest = Math.max(0, ...values.map((value) => String(value).length));
  return {
    ...chartFrame(look, {
      labels,
      left: `${longest + 10}%`,
      tooltip: (index) => `${labels[index]}\n${values[index]} ${unit}`,
    }),
    series: [
      {
        type: 'bar',
        name: unit,
        data: values,
        barMaxWidth: 15,
        itemStyle: { color: look.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      },
    ],
  };
}
