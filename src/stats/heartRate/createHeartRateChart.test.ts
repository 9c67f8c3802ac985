/*
 * Renders the heart rate chart to SVG without a browser and measures the height of its visible
 * bars. This covers what the options alone don't show: the minimum bar height and the gaps for
 * hours without data.
 */
import { BarChart } from 'echarts/charts';
import { GridComponent, TooltipComponent } from 'echarts/components';
import { init, setPlatformAPI, use } from 'echarts/core';
import { SVGRenderer } from 'echarts/renderers';
import { LightTheme } from '../../app/theme/theme';
import { measureText } from '../../app/widgets/chart/measureText';
import { DateType } from '../period/DateType';
import { createHeartRateChart } from './createHeartRateChart';

// The core build of ECharts draws only with the parts that are registered here.
use([BarChart, GridComponent, TooltipComponent, SVGRenderer]);
setPlatformAPI({ measureText });

it('draws a visible bar for an hour with a single heart rate, and none for an hour without any', () => {
  const theme = new LightTheme();
  const bars = [
    { index: 0, bottom: 0, top: 0 },
    { index: 1, bottom: 64, top: 64 },
    { index: 2, bottom: 0, top: 0 },
    { index: 3, bottom: 70, top: 95 },
  ];
  // Without a DOM element to measure, the size must be given.
  const chart = init(null, null, { renderer: 'svg', ssr: true, width: 350, height: 278 });
  chart.setOption(createHeartRateChart(bars, DateType.dateType_day, theme));
  // The filter by colour leaves out the transparent bars that lift the visible ones.
  const barHeights = chart
    .getZr()
    .storage.getDisplayList(true)
    .filter(({ style }) => style.fill === theme.colorTheme.fromSeriesItemColor)
    .map((bar) => Math.round(bar.getBoundingRect().height));
  // The range from 64 to 64 has no height and is raised to the minimum of 3. The range from 70 to
  // 95 covers 25 of 200 units, about 21 pixels. Hours 0 and 2 add no bar.
  expect(barHeights).toEqual([3, 21]);
});
