import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { StatisticsChart } from '../chart/StatisticsChart';
import { FigureRow } from '../FigureRow';
import { Headline, NO_VALUE } from '../Headline';
import { DateType } from '../period/DateType';
import { StatisticsPage } from '../StatisticsPage';
import { NightBlocks } from './NightBlocks';
import { StageShares } from './StageShares';
import { type SleepParams, StatisticsSleepScreen } from './StatisticsSleepScreen';
import { sleepChart } from './sleepChart';
import { headlineTime, napText, sleepReferences } from './sleepTexts';

export function StatisticsSleepScreenView({ navigation, screenProps }: ScreenInput<SleepParams>) {
  const [model, state] = useScreenModel(() => new StatisticsSleepScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { answer } = state;
  const { figures } = answer ?? {};
  const isDay = (answer?.period.type ?? model.dateType) === DateType.dateType_day;
  const none = answer ? '00' : NO_VALUE;
  const { hour, min } = figures ? headlineTime(figures.total, isDay) : { hour: none, min: none };
  const label = strings(isDay ? 'total_sleep_duration' : 'total_sleep_duration_average');
  const option = useMemo(
    () => answer && sleepChart(answer.figures?.bars ?? [], answer.period.type, look),
    [answer, look],
  );
  return (
    <StatisticsPage
      model={model}
      state={state}
      title={strings('sleep')}
      type="sleep"
      pid={navigation.getParam('pid')}
      onSettingClick={model._onSleepSettingClick}
      headline={
        <Headline
          parts={[
            [hour, strings('unit_hour')],
            [min, `${strings('minute')} / ${label}`],
          ]}
        />
      }
      chart={
        isDay ? (
          <NightBlocks nights={answer && (figures?.day?.sleepDetailDataList ?? [])} />
        ) : (
          <StatisticsChart
            option={option}
            isEmpty={answer && !figures}
            summary={`${strings('sleep')}: ${hour} ${strings('unit_hour')} ${min} ${strings('minute')}`}
          />
        )
      }
    >
      {answer && (
        <ListCard heading={strings('sleep_distribution')} style={styles.table}>
          <StageShares total={figures?.total} />
          {sleepReferences(figures?.total).map(({ title, range, value, status }) => (
            <FigureRow
              key={title}
              title={strings(title)}
              reference={`${strings('reference_is')}${range}`}
              value={value}
              status={status && strings(status)}
              isUnusual={status !== 'normal'}
            />
          ))}
          {figures?.day?.sporadic_naps_dataList.map((nap) => (
            <FigureRow key={nap} title={strings('sporadic_nap')} value={napText(nap)} />
          ))}
        </ListCard>
      )}
    </StatisticsPage>
  );
}

StatisticsSleepScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({
  table: { marginTop: 20 },
});
