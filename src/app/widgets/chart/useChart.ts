import { BarChart, LineChart, PieChart, ScatterChart } from 'echarts/charts';
import { GridComponent, MarkLineComponent, TooltipComponent, VisualMapComponent } from 'echarts/components';
import { type ECharts, type EChartsCoreOption, init, use } from 'echarts/core';
import { useEffect, useRef } from 'react';

// Only what the statistics draw: the whole library is several times as large.
use([BarChart, LineChart, PieChart, ScatterChart]);
use([GridComponent, MarkLineComponent, TooltipComponent, VisualMapComponent]);

export interface ChartProps {
  /** Nothing is drawn without one. Each is drawn from scratch. */
  readonly option: EChartsCoreOption | undefined;
  readonly width: number;
  readonly height: number;
}

/** Draws on the surface that takes the reference, for as long as it is there. */
export function useChart<Surface>({ option, width, height }: ChartProps) {
  const surfaceRef = useRef<Surface | null>(null);
  const chartRef = useRef<ECharts | undefined>(undefined);

  useEffect(() => {
    const newChart = init(surfaceRef.current as HTMLElement | null, null, { renderer: 'svg', width, height });
    chartRef.current = newChart;
    return () => newChart.dispose();
  }, [width, height]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a chart of another size starts empty
  useEffect(() => {
    if (option) chartRef.current?.setOption(option, { notMerge: true });
    else chartRef.current?.clear();
  }, [option, width, height]);

  return surfaceRef;
}
