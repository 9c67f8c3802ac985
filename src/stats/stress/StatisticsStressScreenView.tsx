import { useMemo } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { Text } from '../../app/widgets/Text';
import { Legend } from '../chart/Legend';
import { StatisticsChart } from '../chart/StatisticsChart';
import { scatterChart } from '../chart/scatterChart';
import { FigureRow } from '../FigureRow';
import { Headline, NO_VALUE } from '../Headline';
import type { StatisticsParams } from '../StatisticsModel';
import { StatisticsPage } from '../StatisticsPage';
import { ValueCards } from '../ValueCards';
import { StatisticsStressScreen } from './StatisticsStressScreen';
import { stressBand, stressBands, stressShares } from './stressBands';

const MUCH = 80;

export function StatisticsStressScreenView({ navigation, screenProps }: ScreenInput<StatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisticsStressScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { colorTheme, textTheme, imageTheme } = look;
  const { stressTextViewColor: usual, stressTextViewColor2: much } = colorTheme;
  const { answer } = state;
  const { figures } = answer ?? {};
  const { average = NO_VALUE, highest = NO_VALUE, lowest = NO_VALUE } = figures ?? {};
  const band = stressBand(figures?.average);
  const isMild = band?.name === 'normal' || band?.name === 'relax';
  const shares = stressShares((figures?.points ?? []).map(({ value }) => value));
  const name = strings('pressure');
  const option = useMemo(
    () =>
      answer &&
      scatterChart(answer.figures?.points ?? [], answer.period.type, look, {
        name,
        range: { min: 0, max: 100 },
        color: (value) => (value < MUCH ? usual : much),
      }),
    [answer, look, name, usual, much],
  );
  return (
    <StatisticsPage
      model={model}
      state={state}
      title={name}
      type="stress"
      onMoreClick={model._pushToSetScreen}
      headline={<Headline parts={[[average, strings('mean_pressure')]]} />}
      chart={
        <StatisticsChart
          option={option}
          isEmpty={answer && !figures}
          summary={`${name}: ${average} ${band ? strings(band.name) : ''}`}
          legend={
            <>
              <Legend color={usual} text={`< ${MUCH}%`} />
              <Legend color={much} text={`>= ${MUCH}%`} />
            </>
          }
        />
      }
    >
      <ValueCards
        title={strings('average_stress')}
        icon={band && <Image source={imageTheme[band.icon]} tintColor="#FFFFFF" style={styles.icon} />}
        value={average}
        unit={band && strings(band.name)}
        sides={[
          { value: highest, title: strings('maximum') },
          { value: lowest, title: strings('minimum') },
        ]}
      />
      <ListCard style={styles.table}>
        <FigureRow title={strings('Proportion')} value={strings('scientific_reference_values')} />
        {stressBands.map(({ range }, index) => (
          <FigureRow key={range} title={`${shares[index]?.toFixed(1)}%`} value={strings(range)} />
        ))}
      </ListCard>
      {isMild && <Text style={[textTheme.textTitle3, styles.advice]}>{strings('proper_stress')}</Text>}
    </StatisticsPage>
  );
}

StatisticsStressScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({
  icon: { width: 24, height: 24 },
  table: { marginTop: 20 },
  advice: { marginTop: 20, marginHorizontal: 20 },
});
