/*
 * Turns the hourly increases of one goal value into the options of a bar chart. Labels, tooltip
 * and bars all go by the position in `hours`, so the three must keep the same order and length.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { timeLabel } from '../chart/labels';
import { chartFrame, type Look } from '../chart/options';
import type { Activity, DayActivity } from './activity';

/** What each hour added to one of the goals. */
export function activityChart(
  hours: DayActivity['hours'],
  kind: keyof Activity,
  unit: string,
  look: Look,
): EChartsCoreOption {
  // The axis and the tooltip share these labels.
  const labels = hours.map(({ time }) => timeLabel(time));
  return {
    ...chartFrame(look, {
      labels,
      range: { minInterval: 1 },
      left: '10%',
      hasAxisLine: true,
      tooltip: (index) => `${labels[index]}\n${hours[index]?.[kind]} ${unit}`,
    }),
    series: {
      type: 'bar',
      barWidth: 5,
      itemStyle: { color: look.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      data: hours.map((hour) => hour[kind]),
    },
  };
}
