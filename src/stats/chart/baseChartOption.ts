import type { EChartsCoreOption } from 'echarts/core';
import type { Theme } from '../../app/theme/theme';
import { joinArabicLetters } from '../../app/widgets/chart/joinArabicLetters';

export type ChartTheme = Theme;

interface ChartSettings {
  labels: readonly string[];
  /** Whether to show all labels, even if there is little space between them. */
  showsEveryLabel?: boolean;
  /** Range of the value axis. It adjusts to the values by default. */
  valueRange?: { min?: number; max?: number; minInterval?: number };
  leftMargin?: string;
  bottomMargin?: string;
  hasXAxisLine?: boolean;
  /** Returns the text for the point that the user touches. */
  getTooltip: (index: number) => string;
}

/**
 * Returns the options that all charts share. Animations are off, so that users who quickly change the period don't have
 * to wait for them.
 */
export function createBaseChartOption(theme: ChartTheme, settings: ChartSettings): EChartsCoreOption {
  const {
    labels,
    showsEveryLabel,
    valueRange,
    leftMargin = '13%',
    bottomMargin = '15%',
    hasXAxisLine = false,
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
      data: labels.map(joinArabicLetters),
      axisTick: { show: false },
      axisLine: { show: hasXAxisLine, lineStyle },
      axisLabel: { fontSize, fontFamily, color, interval: showsEveryLabel ? 0 : 'auto' },
    },
    yAxis: {
      type: 'value',
      ...valueRange,
      axisTick: { show: false },
      axisLine: { show: false },
      axisLabel: { fontSize, fontFamily, color },
      splitLine: { lineStyle },
    },
    tooltip: {
      trigger: 'axis',
      axisPointer: { type: 'cross', label: { show: false } },
      // Phones can't show tooltips made of HTML.
      renderMode: 'richText',
      confine: true,
      padding: 8,
      borderWidth: 0,
      backgroundColor: colorTheme.backGroundColor1,
      textStyle: { fontSize: 12, fontFamily, color: colorTheme.fromTooltipTextColor },
      // The touched point may be missing in newer data.
      formatter: ([point]: { dataIndex: number }[]) =>
        point && point.dataIndex < labels.length ? joinArabicLetters(getTooltip(point.dataIndex)) : '',
    },
  };
}
