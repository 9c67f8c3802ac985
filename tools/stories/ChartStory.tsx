/*
 * Draws 24 hourly bars in the colours of the current theme, and passes either the option or
 * undefined to the chart, depending on the switch.
 */
import { useState } from 'react';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { Chart } from '../../src/app/widgets/chart/Chart';
import { Switch } from '../../src/app/widgets/Switch';
import { WINDOW_WIDTH } from '../../src/platform/windowSize';

const hours = Array.from({ length: 24 }, (_, hour) => `${hour}:00`);

/** A bar chart. The switch removes it and shows it again. */
export function ChartStory() {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const [hasData, setHasData] = useState(true);
  // The bars follow a sine wave around 60 and stay between 20 and 100: hour 0 gives 60, hour 6
  // about 99.9 and hour 19 about 20.
  const option = {
    animation: false,
    grid: { left: 30, right: 0, top: 10, bottom: 20 },
    xAxis: { type: 'category', data: hours },
    yAxis: { type: 'value', splitLine: { lineStyle: { color: colorTheme.fromYAxisSplitLineColor1 } } },
    series: [
      {
        type: 'bar',
        data: hours.map((_, hour) => 60 + 40 * Math.sin(hour / 4)),
        itemStyle: { color: colorTheme.accentColor, borderRadius: 4 },
      },
    ],
  };
  return (
    <>
      <Switch value={hasData} onValueChange={setHasData} />
      <Chart option={hasData ? option : undefined} width={WINDOW_WIDTH - 40} height={220} />
    </>
  );
}
