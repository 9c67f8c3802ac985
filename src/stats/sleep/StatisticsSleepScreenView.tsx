/*
 * Renders the sleep statistics of one period from the model's state: a headline duration, a chart
 * and, once there is a result, a table of reference values and naps. The summary inside the result
 * feeds all three. A missing result and a result without a summary are kept apart, since the first
 * leads to placeholders and the second to zeros.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { StatisticsChart } from '../chart/StatisticsChart';
import { Headline, NO_VALUE } from '../Headline';
import { DateType } from '../period/DateType';
import { StatisticRow } from '../StatisticRow';
import { StatisticsLayout } from '../StatisticsLayout';
import { SleepStageDistribution } from './SleepStageDistribution';
import { SleepTimeline } from './SleepTimeline';
import { type SleepParams, StatisticsSleepScreen } from './StatisticsSleepScreen';
import { createSleepChart } from './sleepCharts';
import { formatNap, getHeadlineDuration, getSleepReferences } from './sleepTexts';

export function StatisticsSleepScreenView({ navigation, screenProps }: ScreenComponentProps<SleepParams>) {
  const [model, state] = useScreenModel(() => new StatisticsSleepScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { result } = state;
  const { summary } = result ?? {};
  // The period of the result takes precedence over the model's dateType, so the label, the
  // headline and the kind of chart fit the data in hand even if the two differ. Without a result,
  // the model decides.
  const isSingleDay = (result?.period.type ?? model.dateType) === DateType.dateType_day;
  // With a result but no summary, the period had no sleep and the headline shows 00 for hours and
  // minutes. NO_VALUE is for the time before there is a result.
  const emptyValue = result ? '00' : NO_VALUE;
  const { hour, min } = summary
    ? getHeadlineDuration(summary.total, isSingleDay)
    : { hour: emptyValue, min: emptyValue };
  const label = strings(isSingleDay ? 'total_sleep_duration' : 'total_sleep_duration_average');
  // Runs for a single day as well, because hooks must be called on each render, although
  // SleepTimeline is drawn then. The option is rebuilt only when the result or the theme changes.
  // It stays undefined without a result, and has no bars for a result without a summary.
  const option = useMemo(
    () => result && createSleepChart(result.summary?.bars ?? [], result.period.type, theme),
    [result, theme],
  );
  return (
    <StatisticsLayout
      model={model}
      state={state}
      title={strings('sleep')}
      type="sleep"
      pid={navigation.getParam('pid')}
      onSettingClick={model._onSleepSettingClick}
      headline={
        <Headline
          values={[
            [hour, strings('unit_hour')],
            [min, `${strings('minute')} / ${label}`],
          ]}
        />
      }
      chart={
        isSingleDay ? (
          <SleepTimeline sleepBlocks={result && (summary?.day?.sleepDetailDataList ?? [])} />
        ) : (
          <StatisticsChart
            option={option}
            isEmpty={result && !summary}
            accessibilityLabel={`${strings('sleep')}: ${hour} ${strings('unit_hour')} ${min} ${strings('minute')}`}
          />
        )
      }
    >
      {result && (
        <ListCard heading={strings('sleep_distribution')} style={styles.table}>
          <SleepStageDistribution total={summary?.total} />
          {getSleepReferences(summary?.total).map(({ titleKey, range, value, status }) => (
            <StatisticRow
              key={titleKey}
              title={strings(titleKey)}
              reference={`${strings('reference_is')}${range}`}
              value={value}
              status={status && strings(status)}
              isUnusual={status !== 'normal'}
            />
          ))}
          {summary?.day?.sporadic_naps_dataList.map((nap) => (
            <StatisticRow key={nap} title={strings('sporadic_nap')} value={formatNap(nap)} />
          ))}
        </ListCard>
      )}
    </StatisticsLayout>
  );
}

StatisticsSleepScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({
  table: { marginTop: 20 },
});
