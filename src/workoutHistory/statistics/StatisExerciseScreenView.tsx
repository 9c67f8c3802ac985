/*
 * Turns the state of the statistics model into a page: a headline, a bar chart, cards with totals
 * and a menu of sports. The model loads a period and keeps the result, and this component derives
 * everything shown from that result, while taps go back to the model's methods. A missing result
 * gives a placeholder headline and no chart option, whereas a result without a summary is a period
 * without workouts.
 */
import { useMemo } from 'react';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { translateIfKey } from '../../i18n/lookup';
import { formatDistance, usesMiles } from '../../platform/distances';
import { _onNumberWithCommas, _toUpperCaseFirst } from '../../platform/texts';
import { StatisticsChart } from '../../stats/chart/StatisticsChart';
import { Headline, NO_VALUE } from '../../stats/Headline';
import { StatisticsLayout } from '../../stats/StatisticsLayout';
import { getDistanceUnitLabel } from '../workoutFormats';
import { createExerciseChart } from './exerciseChart';
import type { ExerciseStatistics } from './exerciseStatistics';
import { SportMenu } from './SportMenu';
import { type ExerciseStatisticsParams, StatisExerciseScreen } from './StatisExerciseScreen';
import { TotalCards } from './TotalCards';

/**
 * An empty period gets a zero without a unit. Distances are formatted in the user's unit, and
 * calories get two decimals, so 1234.5 becomes 1,234.50.
 */
function getHeadline(summary: ExerciseStatistics | undefined, unit: string): [value: string, unit: string] {
  if (!summary) return ['0.00', ''];
  const { headlineValue, hasDistances } = summary;
  const value = hasDistances ? formatDistance(headlineValue) : headlineValue.toFixed(2);
  return [_onNumberWithCommas(value), hasDistances && usesMiles() ? _toUpperCaseFirst(unit) : unit];
}

export function StatisExerciseScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<ExerciseStatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisExerciseScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { result, selectSportType, titleListData, showExerciseSel } = state;
  const summary = result?.summary;
  // Comparing with false matters, because an empty period has no summary and then falls back to
  // the distance unit.
  const unit = summary?.hasDistances === false ? strings('unit_kilocalorie') : getDistanceUnitLabel();
  // An empty period still gets an option, built from no bars. The option is rebuilt only when the
  // result, unit or theme changes, not when the menu opens.
  const option = useMemo(
    () =>
      result &&
      createExerciseChart(summary ?? { bars: [], hasDistances: true }, result.period.type, unit, theme),
    [result, summary, unit, theme],
  );
  const headline = result ? getHeadline(summary, unit) : ([NO_VALUE, ''] as const);
  const sport = translateIfKey(selectSportType);
  return (
    <>
      <StatisticsLayout
        model={model}
        state={state}
        title={sport}
        onConfirmClick={model._showTitleSelect}
        headline={<Headline values={[headline]} />}
        chart={
          <StatisticsChart
            option={option}
            isEmpty={result && !summary}
            accessibilityLabel={`${sport}: ${headline.join(' ')}`}
          />
        }
      >
        {summary && <TotalCards total={summary.total} />}
      </StatisticsLayout>
      <SportMenu
        visible={showExerciseSel}
        sports={titleListData}
        onSelect={model._clickTitleIndex}
        onDismiss={model.closeSportMenu}
      />
    </>
  );
}

StatisExerciseScreenView.navigationOptions = (): ScreenOptions => ({ header: false });
