import { act } from '@testing-library/react';
import { getInstanceByDom, setPlatformAPI } from 'echarts/core';
import { measureText } from '../../app/widgets/chart/measureText';

// Tests of screens with charts need this, because they have no canvas that could measure labels.
setPlatformAPI({ measureText });

type ChartItem = { value?: number; itemStyle?: { color: string } } | number | undefined;

interface ChartContent {
  xAxis?: { data: string[] }[];
  series: { data: ChartItem[] }[];
}

const findChart = (index: number) => {
  const element = document.querySelectorAll<HTMLElement>('[_echarts_instance_]')[index];
  const chart = element && getInstanceByDom(element);
  if (!chart) throw new Error(`The screen has no chart with the index ${index}.`);
  return chart;
};

/** Returns the text next to the dot in this colour. The dots are below the chart, or next to it. */
function findLegend(chartElement: HTMLElement, color: string): string | undefined {
  // The chart and the dots have different formats for colours. An element converts one into the other.
  const { style } = document.createElement('div');
  style.backgroundColor = color;
  const container = chartElement.closest('[role=img]')?.parentElement ?? chartElement.parentElement;
  const coloredElements = container?.querySelectorAll<HTMLElement>('[style*="background-color"]') ?? [];
  const dot = [...coloredElements].find((element) => element.style.backgroundColor === style.backgroundColor);
  return dot?.nextElementSibling?.textContent ?? undefined;
}

/**
 * Returns the values that a chart shows, such as "09:00 88 (< 90%), 12:00 97 (>= 90%)": the label on the horizontal
 * axis, the value, and the legend for its colour, if there is one. Leaves out empty positions. Stacked bars have
 * several values.
 */
export function getChartValues(chartIndex = 0): string {
  const chart = findChart(chartIndex);
  const { xAxis, series } = chart.getOption() as unknown as ChartContent;
  const labels = xAxis?.[0]?.data ?? series[0]?.data.map(() => '') ?? [];
  return labels
    .map((label, index) => {
      const values = series.map(({ data }) => {
        const item = data[index];
        if (typeof item !== 'object') return item;
        const { value, itemStyle } = item;
        return value && itemStyle ? `${value} (${findLegend(chart.getDom(), itemStyle.color)})` : value;
      });
      return values.some(Boolean) ? [label, ...values].join(' ').trim() : '';
    })
    .filter(Boolean)
    .join(', ');
}

/** Returns all texts that a chart shows. The label of a tapped point or bar comes last. */
export function getChartTexts(chartIndex = 0): (string | null)[] {
  const chart = findChart(chartIndex);
  chart.getZr().flush();
  return [...chart.getDom().querySelectorAll('text')].map(({ textContent }) => textContent);
}

/** Taps the point or bar with this label on the horizontal axis. Returns the texts of the label that opens. */
export function tapChart(label: string, chartIndex = 0): string {
  const chart = findChart(chartIndex);
  const { xAxis } = chart.getOption() as unknown as ChartContent;
  const previousTexts = getChartTexts(chartIndex);
  const dataIndex = xAxis?.[0]?.data.indexOf(label);
  act(() => chart.dispatchAction({ type: 'showTip', seriesIndex: 0, dataIndex }));
  return getChartTexts(chartIndex).slice(previousTexts.length).join(' | ');
}
