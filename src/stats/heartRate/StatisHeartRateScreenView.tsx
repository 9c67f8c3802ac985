import { useMemo } from 'react';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { StatisticsChart } from '../chart/StatisticsChart';
import { Headline, NO_VALUE } from '../Headline';
import type { StatisticsParams } from '../StatisticsModel';
import { StatisticsPage } from '../StatisticsPage';
import { ValueCards } from '../ValueCards';
import { heartRateChart } from './heartRateChart';
import { StatisHeartRateScreen } from './StatisHeartRateScreen';

export function StatisHeartRateScreenView({ navigation, screenProps }: ScreenInput<StatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisHeartRateScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { answer, resting } = state;
  const { average = NO_VALUE, highest = NO_VALUE, lowest = NO_VALUE } = answer?.figures ?? {};
  const isRestingLate = answer !== undefined && resting?.period !== answer.period;
  const option = useMemo(
    () => answer && heartRateChart(answer.figures?.bars ?? [], answer.period.type, look),
    [answer, look],
  );
  return (
    <StatisticsPage
      model={model}
      state={state}
      title={strings('heart_rate')}
      type="heart"
      onMoreClick={model._pushToSetScreen}
      headline={<Headline parts={[[average, strings('times_min')]]} />}
      chart={
        <StatisticsChart
          option={option}
          isEmpty={answer && !answer.figures}
          summary={`${strings('heart_rate')}: ${average} ${strings('times_min')}`}
        />
      }
    >
      <ValueCards
        title={strings('highest_heart_rate')}
        value={highest}
        unit={strings('times_min')}
        sides={[
          { value: lowest, title: strings('minimum_heart_rate') },
          {
            value: resting?.rate || NO_VALUE,
            title: strings('resting_heart_rate'),
            isWaiting: isRestingLate && !state.isWaiting,
          },
        ]}
      />
    </StatisticsPage>
  );
}

StatisHeartRateScreenView.navigationOptions = (): ScreenOptions => ({ header: false });
