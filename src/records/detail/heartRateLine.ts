/*
 * Builds the chart options for a workout's heart rates, with one label and one point for each
 * sample that has a time. Labels and points come from the same filtered list, so one index finds
 * both in the tooltip.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { timeLabel } from '../../stats/chart/labels';
import { chartFrame, type Look } from '../../stats/chart/options';
import { heartRates, type MotionRecordDetail } from './workoutDetail';

/**
 * The axis has this fixed end, so a rate stands at the same height for every workout.
 */
const HIGHEST = 200;

/** How the heart went through the workout. */
export function heartRateLine(detail: MotionRecordDetail, look: Look): EChartsCoreOption {
  const samples = heartRates(detail).filter(({ logTime }) => logTime);
  // Keeps what follows the first space. Without a space indexOf gives -1, and the whole text is
  // kept.
  const labels = samples.map(({ logTime }) => timeLabel(logTime.slice(logTime.indexOf(' ') + 1)));
  const color = look.colorTheme.fromSeriesItemLineColor;
  return {
    ...chartFrame(look, {
      labels,
      range: { min: 0, max: HIGHEST },
      tooltip: (index) => `${labels[index]}\n${samples[index]?.value}`,
    }),
    series: [
      {
        type: 'line',
        data: samples.map(({ value }) => value),
        lineStyle: { width: 2, color },
        itemStyle: { color },
        // Thousands of dots would be a thick line.
        showSymbol: samples.length < 60,
      },
    ],
  };
}
