/*
 * Builds the chart option for samples drawn as separate dots, each coloured by its value. The axis
 * labels are worked out once and reused by the tooltip, which finds label and sample by the same
 * index, so both lists must keep the same order and length.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { Strings } from '../../i18n/lookup';
import { NO_VALUE } from '../Headline';
import type { DateType } from '../period/DateType';
import type { SamplePoint } from '../summarizeSamples';
import { type ChartTheme, createBaseChartOption } from './baseChartOption';
import { formatIntervalLabel } from './chartLabels';

interface ScatterSettings {
  /** Name of the values, shown in the tooltip. */
  valueName: string;
  valueRange: { min: number; max: number };
  /**
   * Not called for a missing value or for 0; such a point gets no colour of its own.
   */
  getColor: (value: number) => string;
}

export function createScatterChart(
  points: readonly SamplePoint[],
  type: DateType,
  theme: ChartTheme,
  { valueName, valueRange, getColor }: ScatterSettings,
): EChartsCoreOption {
  const labels = points.map((point) => formatIntervalLabel(type, point));
  return {
    ...createBaseChartOption(theme, {
      labels,
      valueRange,
      bottomMargin: '20%',
      // A missing value shows `NO_VALUE`, while 0 is shown as a number.
      getTooltip: (index) =>
        `${Strings('time')}: ${labels[index]}\n${valueName}: ${points[index]?.value ?? NO_VALUE}`,
    }),
    series: {
      type: 'scatter',
      symbolSize: 6,
      data: points.map(({ value }) => ({ value, itemStyle: value && { color: getColor(value) } })),
    },
  };
}
