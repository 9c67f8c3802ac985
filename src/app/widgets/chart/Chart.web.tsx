/*
 * Draws charts into a plain `div` with the SVG renderer that `useChart` asks for.
 */
import { use } from 'echarts/core';
import { SVGRenderer } from 'echarts/renderers';
import { type ChartProps, useChart } from './useChart';

use([SVGRenderer]);

export function Chart(props: ChartProps) {
  return <div ref={useChart<HTMLDivElement>(props)} style={{ width: props.width, height: props.height }} />;
}
