/*
 * Draws one sport's exercise statistics from the state that a StatisExerciseScreen model keeps.
 * The figures in the state's answer feed the headline, the chart and the total cards; headline and
 * chart share one unit, which is worked out here. Choices go back to the model, whose methods the
 * page and the sport menu get as callbacks.
 */
import { useMemo } from 'react';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { translateIfKey } from '../../i18n/lookup';
import { formatDistance, usesMiles } from '../../platform/distances';
import { _onNumberWithCommas, _toUpperCaseFirst } from '../../platform/texts';
import { StatisticsChart } from '../../stats/chart/StatisticsChart';
import { Headline, NO_VALUE } from '../../stats/Headline';
import { StatisticsPage } from '../../stats/StatisticsPage';
import { distanceUnit } from '../distances';
import { exerciseChart } from './exerciseChart';
import type { ExerciseFigures } from './exerciseFigures';
import { SportMenu } from './SportMenu';
import { type ExerciseStatisticsParams, StatisExerciseScreen } from './StatisExerciseScreen';
import { TotalCards } from './TotalCards';

/**
 * An answer without figures gives a plain "0.00" with no unit. Calories get two decimals before
 * the commas, so 950 becomes "950.00". The unit gets its capital only for a distance in miles.
 */
function headlineOf(figures: ExerciseFigures | undefined, unit: string): [value: string, unit: string] {
  if (!figures) return ['0.00', ''];
  const { headline, isDistance } = figures;
  const value = isDistance ? formatDistance(headline) : headline.toFixed(2);
  return [_onNumberWithCommas(value), isDistance && usesMiles() ? _toUpperCaseFirst(unit) : unit];
}

export function StatisExerciseScreenView({ navigation, screenProps }: ScreenInput<ExerciseStatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisExerciseScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { answer, selectSportType, titleListData, showExerciseSel } = state;
  const figures = answer?.figures;
  // Compared with false on purpose: without figures the unit is that of distance, which agrees
  // with the empty chart below.
  const unit = figures?.isDistance === false ? strings('unit_kilocalorie') : distanceUnit();
  // Stays undefined until there is an answer. An answer without figures still gets a chart, only
  // without bars.
  const option = useMemo(
    () => answer && exerciseChart(figures ?? { bars: [], isDistance: true }, answer.period.type, unit, look),
    [answer, figures, unit, look],
  );
  // NO_VALUE means that no answer is there yet, while "0.00" from headlineOf means an answer
  // without workouts.
  const headline = answer ? headlineOf(figures, unit) : ([NO_VALUE, ''] as const);
  const sport = translateIfKey(selectSportType);
  return (
    <>
      <StatisticsPage
        model={model}
        state={state}
        title={sport}
        onConfirmClick={model._showTitleSelect}
        headline={<Headline parts={[headline]} />}
        chart={
          <StatisticsChart
            option={option}
            isEmpty={answer && !figures}
            summary={`${sport}: ${headline.join(' ')}`}
          />
        }
      >
        {figures && <TotalCards total={figures.total} />}
      </StatisticsPage>
      <SportMenu
        visible={showExerciseSel}
        sports={titleListData}
        onChoose={model._clickTitleIndex}
        onDismiss={model.closeSports}
      />
    </>
  );
}

StatisExerciseScreenView.navigationOptions = (): ScreenOptions => ({ header: false });
