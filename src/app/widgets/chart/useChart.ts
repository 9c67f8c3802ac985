import { BarChart, LineChart, PieChart, ScatterChart } from 'echarts/charts';
import { GridComponent, MarkLineComponent, TooltipComponent, VisualMapComponent } from 'echarts/components';
import { type ECharts, type EChartsCoreOption, init, use } from 'echarts/core';
import { useLayoutEffect, useRef } from 'react';

// Include only the charts that the statistics use. The complete library is several times as large.
use([BarChart, LineChart, PieChart, ScatterChart]);
use([GridComponent, MarkLineComponent, TooltipComponent, VisualMapComponent]);

export interface ChartProps {
  /**
   * Options of the chart. Without them, it's empty. New options are merged into the previous ones, so that the tooltip
   * stays. To draw a chart from scratch, for example for another day, give the component another `key`.
   */
  readonly option: EChartsCoreOption | undefined;
  readonly width: number;
  readonly height: number;
}

/** Draws a chart on the element that gets the returned ref. */
export function useChart<Surface>({ option, width, height }: ChartProps) {
  const surfaceRef = useRef<Surface | null>(null);
  const chartRef = useRef<ECharts | undefined>(undefined);

  useLayoutEffect(() => {
    const newChart = init(surfaceRef.current as HTMLElement | null, null, { renderer: 'svg', width, height });
    chartRef.current = newChart;
    return () => newChart.dispose();
  }, [width, height]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the size creates an empty chart
  useLayoutEffect(() => {
    if (option) chartRef.current?.setOption(option);
    else chartRef.current?.clear();
  }, [option, width, height]);

  return surfaceRef;
}
