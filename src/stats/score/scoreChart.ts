/*
 * Turns a list of days and their points into the ECharts option for a bar chart. The shared frame
 * supplies the basis, and `series` is set after it, so it wins over a `series` in the frame.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Strings } from '../../i18n/lookup';
import { formatDate, isSameDay } from '../../platform/dates/calendar';
import { chartFrame, type Look } from '../chart/options';
import { leftMargin } from '../sevenDays/SevenDayChart';
import type { ScoreFigures } from './scoreFigures';

export function scoreChart(days: ScoreFigures['days'], look: Look): EChartsCoreOption {
  // Compares with the clock at the time of the call, so an option kept past midnight still calls
  // the old day today.
  const labels = days.map(({ date }) =>
    isSameDay(date, Date.now()) ? Strings('vitality_today') : formatDate(date, 'MM/DD'),
  );
  const values = days.map(({ points }) => points);
  return {
    ...chartFrame(look, {
      labels,
      showsEveryLabel: true,
      range: { min: 0 },
      left: leftMargin(values),
      tooltip: (index) => `${labels[index]}\n${values[index]}`,
    }),
    series: {
      type: 'bar',
      barWidth: 15,
      itemStyle: { color: look.colorTheme.fromSeriesItemColor, borderRadius: 18 },
      data: values,
    },
  };
}
