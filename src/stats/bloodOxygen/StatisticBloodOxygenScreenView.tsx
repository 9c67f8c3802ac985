/*
 * Draws the blood oxygen statistics from the state of `StatisticBloodOxygenScreen`. The model's
 * result feeds the headline, the scatter chart and the value cards, while the reference ranges at
 * the bottom come from a translated text and don't depend on the result. The chart option is
 * computed once per result and theme and then handed to `StatisticsChart`.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { createScatterChart } from '../chart/createScatterChart';
import { LegendItem } from '../chart/LegendItem';
import { StatisticsChart } from '../chart/StatisticsChart';
import { Headline, NO_VALUE } from '../Headline';
import { StatisticRow } from '../StatisticRow';
import { StatisticsLayout } from '../StatisticsLayout';
import type { StatisticsParams } from '../StatisticsModel';
import { ValueCards } from '../ValueCards';
import { StatisticBloodOxygenScreen } from './StatisticBloodOxygenScreen';

/** Lower values have the warning colour. */
const LOW_OXYGEN_LIMIT = 90;

export function StatisticBloodOxygenScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<StatisticsParams>) {
  const [model, state] = useScreenModel(() => new StatisticBloodOxygenScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { stressTextViewColor: normalColor, stressTextViewColor2: lowColor } = theme.colorTheme;
  const { result } = state;
  // The empty object covers both a missing result and a result without a summary. Defaults apply
  // only to undefined, so a value of 0 would still be shown as 0%.
  const { average = NO_VALUE, highest = NO_VALUE, lowest = NO_VALUE } = result?.summary ?? {};
  const title = strings('blood_oxygen');
  // Stays undefined until there is a result. A result without a summary still gives a chart, with
  // no points, and `isEmpty` below marks that case.
  const option = useMemo(
    () =>
      result &&
      createScatterChart(result.summary?.points ?? [], result.period.type, theme, {
        valueName: title,
        valueRange: { min: 60, max: 100 },
        // The limit itself counts as normal: 89 gets the low colour and 90 the normal one. The two
        // legend items state the same split, so change them together.
        getColor: (value) => (value < LOW_OXYGEN_LIMIT ? lowColor : normalColor),
      }),
    [result, theme, title, lowColor, normalColor],
  );
  return (
    <StatisticsLayout
      model={model}
      state={state}
      title={title}
      type="blood_oxygen"
      onMoreClick={model._pushToSetScreen}
      headline={<Headline values={[[`${average}%`, strings('average_oxygen')]]} />}
      chart={
        <StatisticsChart
          option={option}
          isEmpty={result && !result.summary}
          height={298}
          accessibilityLabel={`${title}: ${average}% ${strings('average_oxygen')}`}
          legend={
            <>
              <LegendItem color={lowColor} text={`< ${LOW_OXYGEN_LIMIT}%`} />
              <LegendItem color={normalColor} text={`>= ${LOW_OXYGEN_LIMIT}%`} />
            </>
          }
        />
      }
    >
      <ValueCards
        title={strings('highest_blood_oxygen')}
        value={`${highest}%`}
        sideValues={[
          { value: `${lowest}%`, title: strings('minimum_blood_oxygen') },
          { value: `${average}%`, title: strings('average_blood_oxygen') },
        ]}
      />
      <ListCard style={styles.table}>
        {parseReferenceRanges(strings('oxygenDescription')).map(([title, range]) => (
          <StatisticRow key={title} title={title} value={range} />
        ))}
      </ListCard>
    </StatisticsLayout>
  );
}

StatisticBloodOxygenScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

/**
 * Splits a text such as "Active: ≥95%", which has one range per line, into titles and ranges. In some languages, the
 * text has quotation marks.
 */
const parseReferenceRanges = (text: string) =>
  text
    .replaceAll('"', '')
    .split('\n')
    .map((line) => {
      // "Active: ≥95%" becomes "Active" and "≥95%". A line without a colon keeps its text as the
      // title and gets an empty range, and anything after a second colon is dropped. The titles
      // serve as React keys, so they must differ from line to line.
      const [title = '', range = ''] = line.split(':');
      return [title.trim(), range.trim()] as const;
    });

const styles = StyleSheet.create({ table: { marginTop: 20 } });
