/*
 * Renders the heart rate statistics from the state of `StatisHeartRateScreen`. The headline, the
 * chart and the highest and lowest rates come from the loaded result, while the resting heart rate
 * comes from a separate map, as it is requested on its own. Values that are missing appear as
 * `NO_VALUE`.
 */
import { useMemo } from 'react';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { StatisticsChart } from '../chart/StatisticsChart';
import { Headline, NO_VALUE } from '../Headline';
import { StatisticsLayout } from '../StatisticsLayout';
import type { StatisticsParams } from '../StatisticsModel';
import { ValueCards } from '../ValueCards';
import { createHeartRateChart } from './createHeartRateChart';
import { StatisHeartRateScreen } from './StatisHeartRateScreen';

export function StatisHeartRateScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<StatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisHeartRateScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { result, restingRates } = state;
  const { average = NO_VALUE, highest = NO_VALUE, lowest = NO_VALUE } = result?.summary ?? {};
  // The lookup uses the period of the shown result, not the period requested last, so the cards
  // don't mix two periods. The map finds a period by object identity, so an equal copy would not
  // match. Without a summary, the resting heart rate stays hidden.
  const restingRate = result?.summary && restingRates.get(result.period);
  // A resting heart rate that arrives later changes the state but not `result`, so the chart keeps
  // the same option object and is not built again.
  const option = useMemo(
    () => result && createHeartRateChart(result.summary?.bars ?? [], result.period.type, theme),
    [result, theme],
  );
  return (
    <StatisticsLayout
      model={model}
      state={state}
      title={strings('heart_rate')}
      type="heart"
      onMoreClick={model._pushToSetScreen}
      headline={<Headline values={[[average, strings('times_min')]]} />}
      chart={
        <StatisticsChart
          option={option}
          isEmpty={result && !result.summary}
          accessibilityLabel={`${strings('heart_rate')}: ${average} ${strings('times_min')}`}
        />
      }
    >
      <ValueCards
        title={strings('highest_heart_rate')}
        value={highest}
        unit={strings('times_min')}
        sideValues={[
          { value: lowest, title: strings('minimum_heart_rate') },
          { value: restingRate || NO_VALUE, title: strings('resting_heart_rate') },
        ]}
      />
    </StatisticsLayout>
  );
}

StatisHeartRateScreenView.navigationOptions = (): ScreenOptions => ({ header: false });
