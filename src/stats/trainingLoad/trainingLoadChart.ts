/*
 * Builds a line chart of training loads by adding one series to the shared chart frame. Entries
 * keep their order, which becomes the order of the points.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { formatDate } from '../../platform/dates/calendar';
import { chartFrame, type Look } from '../chart/options';
import { leftMargin } from '../sevenDays/SevenDayChart';
import type { TrainingLoadFigures } from './TrainingLoadScreen';

export function trainingLoadChart(entries: TrainingLoadFigures['entries'], look: Look): EChartsCoreOption {
  // Number() turns numeric strings into timestamps; for a date text it yields NaN, and `||` falls
  // back to the text.
  const labels = entries.map(({ logTime }) => formatDate(Number(logTime) || logTime, 'MM/DD'));
  const loads = entries.map(({ trainingLoad }) => trainingLoad);
  return {
    ...chartFrame(look, {
      labels,
      range: { min: 0, max: loads.length > 0 ? Math.max(...loads) : 100 },
      left: leftMargin(loads),
      bottom: '20%',
      // Looks up both lists by the point's index, giving for example "03/09" above "70".
      tooltip: (index) => `${labels[index]}\n${loads[index]}`,
    }),
    series: {
      type: 'line',
      // A single point makes no line.
      showSymbol: loads.length === 1,
      itemStyle: { color: look.colorTheme.fromSeriesItemColor },
      data: loads,
    },
  };
}
