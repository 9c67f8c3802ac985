import { act } from '@testing-library/react';
import { getInstanceByDom, setPlatformAPI } from 'echarts/core';
import { measureText } from '../../app/widgets/chart/measureText';

// Tests of screens with charts need this, because they have no canvas that could measure labels.
setPlatformAPI({ measureText });

interface ChartContent {
  xAxis?: { data: string[] }[];
  series: { data: (number | { value?: number } | undefined)[] }[];
}

const findChart = (index: number) => {
  const element = document.querySelectorAll<HTMLElement>('[_echarts_instance_]')[index];
  const chart = element && getInstanceByDom(element);
  if (!chart) throw new Error(`The screen has no chart with the index ${index}.`);
  return chart;
};

/**
 * Returns the values that a chart shows, each with its label on the horizontal axis. Leaves out empty positions. Stacked
 * bars have several values.
 */
export function getChartValues(chartIndex = 0): string {
  const { xAxis, series } = findChart(chartIndex).getOption() as unknown as ChartContent;
  const labels = xAxis?.[0]?.data ?? series[0]?.data.map(() => '') ?? [];
  return labels
    .map((label, index) => {
      const values = series.map(({ data }) => {
        const item = data[index];
        return typeof item === 'object' ? item.value : item;
      });
      return values.some(Boolean) ? [label, ...values].join(' ').trim() : '';
    })
    .filter(Boolean)
    .join(', ');
}

/** Taps the point or bar with this label on the horizontal axis. Returns the texts of the label that opens. */
export function tapChart(label: string, chartIndex = 0): string {
  const chart = findChart(chartIndex);
  const { xAxis } = chart.getOption() as unknown as ChartContent;
  const texts = () => {
    chart.getZr().flush();
    return [...chart.getDom().querySelectorAll('text')].map(({ textContent }) => textContent);
  };
  const previousCount = texts().length;
  act(() =>
    chart.dispatchAction({ type: 'showTip', seriesIndex: 0, dataIndex: xAxis?.[0]?.data.indexOf(label) }),
  );
  return texts().slice(previousCount).join(' | ');
}
