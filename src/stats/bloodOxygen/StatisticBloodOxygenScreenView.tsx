import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { Legend } from '../chart/Legend';
import { StatisticsChart } from '../chart/StatisticsChart';
import { scatterChart } from '../chart/scatterChart';
import { FigureRow } from '../FigureRow';
import { Headline, NO_VALUE } from '../Headline';
import type { StatisticsParams } from '../StatisticsModel';
import { StatisticsPage } from '../StatisticsPage';
import { ValueCards } from '../ValueCards';
import { StatisticBloodOxygenScreen } from './StatisticBloodOxygenScreen';

/** Below this, a value needs attention. */
const ENOUGH = 90;

export function StatisticBloodOxygenScreenView({ navigation, screenProps }: ScreenInput<StatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisticBloodOxygenScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { stressTextViewColor: usual, stressTextViewColor2: low } = look.colorTheme;
  const { answer } = state;
  const { average = NO_VALUE, highest = NO_VALUE, lowest = NO_VALUE } = answer?.figures ?? {};
  const name = strings('blood_oxygen');
  const option = useMemo(
    () =>
      answer &&
      scatterChart(answer.figures?.points ?? [], answer.period.type, look, {
        name,
        range: { min: 60, max: 100 },
        color: (value) => (value < ENOUGH ? low : usual),
      }),
    [answer, look, name, low, usual],
  );
  return (
    <StatisticsPage
      model={model}
      state={state}
      title={name}
      type="blood_oxygen"
      onMoreClick={model._pushToSetScreen}
      headline={<Headline parts={[[`${average}%`, strings('average_oxygen')]]} />}
      chart={
        <StatisticsChart
          option={option}
          isEmpty={answer && !answer.figures}
          height={298}
          summary={`${name}: ${average}% ${strings('average_oxygen')}`}
          legend={
            <>
              <Legend color={low} text={`< ${ENOUGH}%`} />
              <Legend color={usual} text={`>= ${ENOUGH}%`} />
            </>
          }
        />
      }
    >
      <ValueCards
        title={strings('highest_blood_oxygen')}
        value={`${highest}%`}
        sides={[
          { value: `${lowest}%`, title: strings('minimum_blood_oxygen') },
          { value: `${average}%`, title: strings('average_blood_oxygen') },
        ]}
      />
      <ListCard style={styles.table}>
        {references(strings('oxygenDescription')).map(([title, range]) => (
          <FigureRow key={title} title={title} value={range} />
        ))}
      </ListCard>
    </StatisticsPage>
  );
}

StatisticBloodOxygenScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

/** The text has a line for each range: "Active: ≥95%". Some languages put it in quotes. */
const references = (text: string) =>
  text
    .replaceAll('"', '')
    .split('\n')
    .map((line) => {
      const [title = '', range = ''] = line.split(':');
      return [title.trim(), range.trim()] as const;
    });

const styles = StyleSheet.create({ table: { marginTop: 20 } });
