/*
 * Turns sampled points into a scatter chart option on top of the shared chart frame. Position
 * `index` means the same point in the labels, the dots and the tooltip, so no point may be
 * filtered out of just one of them.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Strings } from '../../i18n/lookup';
import { NO_VALUE } from '../Headline';
import type { DateType } from '../period/DateType';
import type { SampledPoint } from '../sampledFigures';
import { partLabel } from './labels';
import { chartFrame, type Look } from './options';

interface ScatterLook {
  /** What the values are. */
  name: string;
  range: { min: number; max: number };
  /**
   * Gets neither 0 nor a missing value, since those dots are left without an item style.
   */
  color: (value: number) => string;
}

export function scatterChart(
  points: readonly SampledPoint[],
  type: DateType,
  look: Look,
  { name, range, color }: ScatterLook,
): EChartsCoreOption {
  const labels = points.map((point) => partLabel(type, point));
  return {
    ...chartFrame(look, {
      labels,
      range,
      bottom: '20%',
      // `??` replaces a missing value but keeps a 0.
      tooltip: (index) =>
        `${Strings('time')}: ${labels[index]}\n${name}: ${points[index]?.value ?? NO_VALUE}`,
    }),
    series: {
      type: 'scatter',
      symbolSize: 6,
      data: points.map(({ value }) => ({ value, itemStyle: value && { color: color(value) } })),
    },
  };
}
