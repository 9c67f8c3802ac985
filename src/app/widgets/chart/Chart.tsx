import SvgChart, { SVGRenderer } from '@wuba/react-native-echarts/svgChart';
import { use } from 'echarts/core';
import { type ChartProps, useChart } from './useChart';

use([SVGRenderer]);

export function Chart(props: ChartProps) {
  return <SvgChart ref={useChart(props)} />;
}
