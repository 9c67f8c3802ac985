import type { EChartsCoreOption } from 'echarts/core';
import type { Theme } from '../../app/theme/theme';

export type ChartTheme = Theme;

interface ChartSettings {
  labels: readonly string[];
  /** Also where they stand close together. */
  showsEveryLabel?: boolean;
  /** What the values run between; by themselves when not given. */
  range?: { min?: number; max?: number; minInterval?: number };
  leftMargin?: string;
  bottomMargin?: string;
  hasAxisLine?: boolean;
  /** The text for the point under the finger. */
  getTooltip: (index: number) => string;
}

/** The frame that the charts have in common. They change at once: who steps on quickly waits for no animation. */
export function createBaseChartOption(theme: ChartTheme, settings: ChartSettings): EChartsCoreOption {
  const {
    labels,
    showsEveryLabel,
    range,
    leftMargin = '13%',
    bottomMargin = '15%',
    hasAxisLine = false,
    getTooltip,
  } = settings;
  const { colorTheme, textTheme } = theme;
  const { fontSize, fontFamily, color } = textTheme.textTitle25;
  const lineStyle = { width: 1, color: colorTheme.fromYAxisSplitLineColor1 };
  return {
    animation: false,
    grid: { top: '25%', right: '5%', bottom: bottomMargin, left: leftMargin },
    xAxis: {
      type: 'category',
      data: labels,
      axisTick: { show: false },
      axisLine: { show: hasAxisLine, lineStyle },
      axisLabel: { fontSize, fontFamily, color, interval: showsEveryLabel ? 0 : 'auto' },
    },
    yAxis: {
      type: 'value',
      ...range,
      axisTick: { show: false },
      axisLine: { show: false },
      axisLabel: { fontSize, fontFamily, color },
      splitLine: { lineStyle },
    },
    tooltip: {
      trigger: 'axis',
      axisPointer: { type: 'cross', label: { show: false } },
      // Phones have no HTML to draw it with.
      renderMode: 'richText',
      confine: true,
      padding: 8,
      borderWidth: 0,
      backgroundColor: colorTheme.backGroundColor1,
      textStyle: { fontSize: 12, fontFamily, color: colorTheme.fromTooltipTextColor },
      formatter: ([point]: { dataIndex: number }[]) => (point ? getTooltip(point.dataIndex) : ''),
    },
  };
}
