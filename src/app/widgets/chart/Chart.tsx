import SvgChart, { SVGRenderer } from '@wuba/react-native-echarts/svgChart';
import { setPlatformAPI, use } from 'echarts/core';
import { measureText } from './measureText';
import { type ChartProps, useChart } from './useChart';

use([SVGRenderer]);
// In place of the library's own, which came with its renderer.
setPlatformAPI({ measureText });

export function Chart(props: ChartProps) {
  return <SvgChart ref={useChart(props)} />;
}
