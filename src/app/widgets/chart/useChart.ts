import { BarChart, LineChart, PieChart, ScatterChart } from 'echarts/charts';
import { GridComponent, MarkLineComponent, TooltipComponent, VisualMapComponent } from 'echarts/components';
import { type ECharts, type EChartsCoreOption, init, use } from 'echarts/core';
import { useEffect, useRef } from 'react';

// Include only the charts that the statistics use. The complete library is several times as large.
use([BarChart, LineChart, PieChart, ScatterChart]);
use([GridComponent, MarkLineComponent, TooltipComponent, VisualMapComponent]);

export interface ChartProps {
  /** Options of the chart. Without them, it's empty. */
  readonly option: EChartsCoreOption | undefined;
  /**
   * The period that the data belongs to. If new data belongs to the same period, the chart keeps its tooltip. Otherwise,
   * or without a period, each change of the options draws the chart from scratch.
   */
  readonly period?: object;
  readonly width: number;
  readonly height: number;
}

/** Draws a chart on the element that gets the returned ref. */
export function useChart<Surface>({ option, period, width, height }: ChartProps) {
  const surfaceRef = useRef<Surface | null>(null);
  const chartRef = useRef<ECharts | undefined>(undefined);
  const drawnPeriodRef = useRef<object | undefined>(undefined);

  useEffect(() => {
    const newChart = init(surfaceRef.current as HTMLElement | null, null, { renderer: 'svg', width, height });
    chartRef.current = newChart;
    return () => newChart.dispose();
  }, [width, height]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the size creates an empty chart
  useEffect(() => {
    const isSamePeriod = period !== undefined && period === drawnPeriodRef.current;
    drawnPeriodRef.current = period;
    if (option) chartRef.current?.setOption(option, { notMerge: !isSamePeriod });
    else chartRef.current?.clear();
  }, [option, width, height]);

  return surfaceRef;
}
