/*
 * Shows the stress of a period as a headline, a scatter chart, cards with the average and
 * extremes, and a table with the share of values in each band. The model loads the data, and the
 * view derives everything else from the result in its state while rendering. The average selects
 * the band that provides the icon, the unit and the advice, while the table uses the single
 * points.
 */
import { useMemo } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { Text } from '../../app/widgets/Text';
import { createScatterChart } from '../chart/createScatterChart';
import { LegendItem } from '../chart/LegendItem';
import { StatisticsChart } from '../chart/StatisticsChart';
import { Headline, NO_VALUE } from '../Headline';
import { StatisticRow } from '../StatisticRow';
import { StatisticsLayout } from '../StatisticsLayout';
import type { StatisticsParams } from '../StatisticsModel';
import { ValueCards } from '../ValueCards';
import { StatisticsStressScreen } from './StatisticsStressScreen';
import { findStressBand, getBandPercentages, stressBands } from './stressBands';

/**
 * For whole numbers, this is where the high band begins, which covers values above 79. The chart
 * colors and the legend both use it.
 */
const HIGH_STRESS_LIMIT = 80;

export function StatisticsStressScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<StatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisticsStressScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { colorTheme, textTheme, imageTheme } = theme;
  const { stressTextViewColor: normalColor, stressTextViewColor2: highColor } = colorTheme;
  const { result } = state;
  const { summary } = result ?? {};
  // The placeholder appears both before the first result and for a period without records, as the
  // summary is missing in both cases.
  const { average = NO_VALUE, highest = NO_VALUE, lowest = NO_VALUE } = summary ?? {};
  // Without an average, no band is found, so the icon, the unit and the advice are left out.
  const band = findStressBand(summary?.average);
  const isMild = band?.nameKey === 'normal' || band?.nameKey === 'relax';
  // Points without a measurement have no value and don't count towards the percentages. The
  // results have the same order as stressBands, so the table can look them up by index.
  const bandPercentages = getBandPercentages((summary?.points ?? []).map(({ value }) => value));
  const title = strings('pressure');
  // The option is kept until one of the listed values changes, so other renders don't rebuild the
  // chart. The colors are listed because getColor uses them.
  const option = useMemo(
    () =>
      result &&
      createScatterChart(result.summary?.points ?? [], result.period.type, theme, {
        valueName: title,
        valueRange: { min: 0, max: 100 },
        // A value of 79 gets the normal color and 80 the high one.
        getColor: (value) => (value < HIGH_STRESS_LIMIT ? normalColor : highColor),
      }),
    [result, theme, title, normalColor, highColor],
  );
  // The chart counts as empty once there is a result without a summary, not while the first
  // request is still pending.
  return (
    <StatisticsLayout
      model={model}
      state={state}
      title={title}
      type="stress"
      onMoreClick={model._pushToSetScreen}
      headline={<Headline values={[[average, strings('mean_pressure')]]} />}
      chart={
        <StatisticsChart
          option={option}
          isEmpty={result && !summary}
          accessibilityLabel={`${title}: ${average} ${band ? strings(band.nameKey) : ''}`}
          legend={
            <>
              <LegendItem color={normalColor} text={`< ${HIGH_STRESS_LIMIT}%`} />
              <LegendItem color={highColor} text={`>= ${HIGH_STRESS_LIMIT}%`} />
            </>
          }
        />
      }
    >
      <ValueCards
        title={strings('average_stress')}
        icon={band && <Image source={imageTheme[band.iconKey]} tintColor="#FFFFFF" style={styles.icon} />}
        value={average}
        unit={band && strings(band.nameKey)}
        sideValues={[
          { value: highest, title: strings('maximum') },
          { value: lowest, title: strings('minimum') },
        ]}
      />
      <ListCard style={styles.table}>
        <StatisticRow title={strings('Proportion')} value={strings('scientific_reference_values')} />
        {stressBands.map(({ rangeKey }, index) => (
          <StatisticRow
            key={rangeKey}
            title={`${bandPercentages[index]?.toFixed(1)}%`}
            value={strings(rangeKey)}
          />
        ))}
      </ListCard>
      {isMild && <Text style={[textTheme.textTitle3, styles.advice]}>{strings('proper_stress')}</Text>}
    </StatisticsLayout>
  );
}

StatisticsStressScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({
  icon: { width: 24, height: 24 },
  table: { marginTop: 20 },
  advice: { marginTop: 20, marginHorizontal: 20 },
});
