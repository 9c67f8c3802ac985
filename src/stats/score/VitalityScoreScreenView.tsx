import { useMemo } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { CalendarButton } from '../calendar/CalendarButton';
import { Faint } from '../Faint';
import { Headline, NO_VALUE } from '../Headline';
import { DataSource } from '../sevenDays/DataSource';
import { SevenDayChart } from '../sevenDays/SevenDayChart';
import { MonitoringPrompt } from './MonitoringPrompt';
import { ScoreBar } from './ScoreBar';
import { scoreChart } from './scoreChart';
import { TodayScore } from './TodayScore';
import { type VitalityScoreParams, VitalityScoreScreen } from './VitalityScoreScreen';

export function VitalityScoreScreenView({ navigation, screenProps }: ScreenInput<VitalityScoreParams>) {
  const [model, state] = useScreenModel(() => new VitalityScoreScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { imageTheme } = look;
  const { figures, isWaiting, lastDay, showLoading } = state;
  // Sums of fractions may end in a long tail of digits.
  const total = figures ? Number(figures.total.toFixed(3)) : NO_VALUE;
  const option = useMemo(() => figures && scoreChart(figures.days, look), [figures, look]);
  const name = strings('vitality_score_7_day');
  return (
    <Page>
      {state.isShowTopTips && !showLoading && <MonitoringPrompt onConfirm={model._onSetHeartRateDetection} />}
      <Faint isWaiting={isWaiting}>
        <Headline parts={[[total, name]]} />
      </Faint>
      <SevenDayChart
        lastDay={lastDay}
        option={option}
        isEmpty={figures?.total === 0}
        summary={`${name}: ${total}`}
        isWaiting={isWaiting}
      />
      <Faint isWaiting={isWaiting}>
        <ScoreBar points={figures?.total ?? 0} />
      </Faint>
      {state.isShowData && <TodayScore score={model.today} />}
      <ListCard>
        <ListRow
          title={strings('about_vitality_score')}
          right={<Image source={imageTheme.iconCommonError} style={styles.icon} />}
          onPress={() => navigation.navigate('aboutScreen')}
        />
      </ListCard>
      <DataSource pid={navigation.getParam('pid')} mac={navigation.getParam('connectedMac')} />
      <CommonLoadingView show={showLoading} loadindText={strings('data_loading')} />
    </Page>
  );
}

VitalityScoreScreenView.navigationOptions = (input: ScreenInput<VitalityScoreParams>): ScreenOptions => ({
  title: input.screenProps.language.strings('vital_index'),
  right: <CalendarButton navigation={input.navigation} />,
});

const styles = StyleSheet.create({
  icon: { width: 24, height: 24 },
});
