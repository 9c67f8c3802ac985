/*
 * Lays out the vitality score screen from the state of `VitalityScoreScreen`, which does the
 * loading and talks to the watch. Data flows one way: the cloud's summary feeds the headline, the
 * chart and the bar, while the flags from the watch add or remove the prompt and today's score.
 * Presses go back to the model or on to navigation.
 */
import { useMemo } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { CalendarButton } from '../calendar/CalendarButton';
import { FadeWhileLoading } from '../FadeWhileLoading';
import { Headline, NO_VALUE } from '../Headline';
import { DataSourceCard } from '../sevenDays/DataSourceCard';
import { SevenDayChart } from '../sevenDays/SevenDayChart';
import { createScoreChart } from './createScoreChart';
import { MonitoringPrompt } from './MonitoringPrompt';
import { ScoreBar } from './ScoreBar';
import { TodayScore } from './TodayScore';
import { type VitalityScoreParams, VitalityScoreScreen } from './VitalityScoreScreen';

export function VitalityScoreScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<VitalityScoreParams>) {
  const [model, state] = useScreenModel(() => new VitalityScoreScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { imageTheme } = theme;
  // There are two separate loading states: `isLoading` fades the parts that show the summary,
  // `showLoading` covers the wait for the watch and holds back the prompt.
  const { summary, isLoading, lastDay, showLoading } = state;
  // Sums of fractions can have many decimal places due to rounding errors.
  const total = summary ? Number(summary.total.toFixed(3)) : NO_VALUE;
  // Rebuilds the chart's option only for a new summary or theme, not on every render. Before the
  // first summary it is undefined.
  const option = useMemo(() => summary && createScoreChart(summary.days, theme), [summary, theme]);
  const title = strings('vitality_score_7_day');
  // The chart is marked as empty only if a summary exists and its total is 0, so a response still
  // to come isn't taken for a week without points. The bar has no such distinction and starts at
  // 0. Today's score comes from a getter that combines params and state, so it is worked out anew
  // on each render.
  return (
    <Page>
      {state.isShowTopTips && !showLoading && <MonitoringPrompt onConfirm={model._onSetHeartRateDetection} />}
      <FadeWhileLoading isLoading={isLoading}>
        <Headline values={[[total, title]]} />
      </FadeWhileLoading>
      <SevenDayChart
        lastDay={lastDay}
        option={option}
        isEmpty={summary?.total === 0}
        accessibilityLabel={`${title}: ${total}`}
        isLoading={isLoading}
      />
      <FadeWhileLoading isLoading={isLoading}>
        <ScoreBar points={summary?.total ?? 0} />
      </FadeWhileLoading>
      {state.isShowData && <TodayScore score={model.todayScore} />}
      <ListCard>
        <ListRow
          title={strings('about_vitality_score')}
          rightElement={<Image source={imageTheme.iconCommonError} style={styles.icon} />}
          onPress={() => navigation.navigate('aboutScreen')}
        />
      </ListCard>
      <DataSourceCard pid={navigation.getParam('pid')} mac={navigation.getParam('connectedMac')} />
      <CommonLoadingView show={showLoading} loadindText={strings('data_loading')} />
    </Page>
  );
}

// The header is built outside the component and can't reach its model, so the calendar button gets
// the navigation object instead.
VitalityScoreScreenView.navigationOptions = (
  props: ScreenComponentProps<VitalityScoreParams>,
): ScreenOptions => ({
  title: props.screenProps.language.strings('vital_index'),
  right: <CalendarButton navigation={props.navigation} />,
});

const styles = StyleSheet.create({
  icon: { width: 24, height: 24 },
});
