/*
 * Builds the options of a bar chart from the hourly increases of one goal value, which
 * `activityKey` selects. The base options supply the axes and the tooltip, and the series adds one
 * bar per entry. Labels, tooltip and bars are matched by their position in `hours`.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { _onNumberWithCommas } from '../../platform/texts';
import { type ChartTheme, createBaseChartOption } from '../chart/baseChartOption';
import { formatClockTime } from '../chart/chartLabels';
import type { Activity, DayActivity } from './activity';

/** Creates a chart with the hourly progress towards one of the goals. */
export function createActivityChart(
  hours: DayActivity['hours'],
  activityKey: keyof Activity,
  unit: string,
  theme: ChartTheme,
): EChartsCoreOption {
  const labels = hours.map(({ time }) => formatClockTime(time));
  return {
    ...createBaseChartOption(theme, {
      labels,
      valueRange: { minInterval: 1 },
      leftMargin: '10%',
      hasXAxisLine: true,
      // An index without an entry counts as 0, so the number formatter gets a number in any case.
      getTooltip: (index) =>
        `${labels[index]}\n${_onNumberWithCommas(hours[index]?.[activityKey] ?? 0)} ${unit}`,
    }),
    series: {
      type: 'bar',
      barWidth: 5,
      itemStyle: { color: theme.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      data: hours.map((hour) => hour[activityKey]),
    },
  };
}
