import SvgChart, { SVGRenderer } from '@wuba/react-native-echarts/svgChart';
import { setPlatformAPI, use } from 'echarts/core';
import { measureText } from './measureText';
import { type ChartProps, useChart } from './useChart';

use([SVGRenderer]);
// Replaces the chart library's own function, which is part of a renderer that the app doesn't use.
setPlatformAPI({ measureText });

export function Chart(props: ChartProps) {
  return <SvgChart ref={useChart(props)} />;
}
