/*
 * Draws the progress towards the goals on the selected day: a strip with its week, a large ring, a
 * card with a chart for each of three goals, and the steps. The model holds the selected day, its
 * activity and the goals, and this view derives percentages and charts from them while rendering.
 * A tap in the strip goes to the model, which loads that day and keeps the previous activity
 * meanwhile.
 */
import { useMemo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { _onNumberWithCommas } from '../../platform/texts';
import { CalendarButton } from '../calendar/CalendarButton';
import { FadeWhileLoading } from '../FadeWhileLoading';
import { NO_VALUE } from '../Headline';
import { getGoalProgress } from './activity';
import { createActivityChart } from './createActivityChart';
import { GoalCard } from './GoalCard';
import { TodayTargetCirleView } from './TodayTargetCirleView';
import { type TodayTargetParams, TodayTargetStatisticScreen } from './TodayTargetStatisticScreen';
import { WeekStrip } from './WeekStrip';

export function TodayTargetStatisticScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<TodayTargetParams>) {
  const { strings, languageId } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { colorTheme, textTheme, imageTheme } = theme;
  const [model, state] = useScreenModel(() => new TodayTargetStatisticScreen(navigation, languageId));
  const { activity, goals } = state;
  // The order of this list is the order on the screen, and the charts below are matched to it by
  // index. `as const` keeps each `activityKey` a literal type, so it can be used to read a value
  // from the activity. The memo also keeps the list identical between renders, without which the
  // charts would be rebuilt each time.
  const cards = useMemo(
    () =>
      [
        {
          activityKey: 'calories',
          title: strings('kcal').toUpperCase(),
          icon: imageTheme.targetCaloriesIcon,
          unit: strings('kilocalorie'),
          goal: goals.kcalValue,
        },
        {
          activityKey: 'trainingTime',
          title: strings('execise'),
          icon: imageTheme.targetExerciseIcon,
          unit: strings('minute'),
          goal: goals.exerDuration,
        },
        {
          activityKey: 'standCount',
          title: strings('stand').toUpperCase(),
          icon: imageTheme.targetStandIcon,
          unit: strings('number_times'),
          goal: goals.standTime,
        },
      ] as const,
    [strings, imageTheme, goals],
  );
  // Charts exist only once an activity has loaded. They depend on the hours and on the cards, so a
  // change of the goals rebuilds them as well.
  const options = useMemo(
    () =>
      activity &&
      cards.map(({ activityKey, unit }) => createActivityChart(activity.hours, activityKey, unit, theme)),
    [activity, cards, theme],
  );
  // While another day loads, the rings, cards and steps still show the old activity, faded. The
  // strip stays outside the fade so that the new selection is visible at once. Each card's key
  // contains the date, so React mounts new cards for another day and no card state carries over.
  // `isEmpty` is false while there is no activity, which keeps a loading day from being reported
  // as one without data.
  return (
    <Page>
      <WeekStrip
        dailyProgress={state.weekActivities.map((day) => getGoalProgress(day, goals))}
        selectedDate={state.date}
        onSelect={model.selectDay}
      />
      <FadeWhileLoading isLoading={state.isLoading} style={styles.day}>
        <View style={styles.rings}>
          <TodayTargetCirleView
            datasource={activity && getGoalProgress(activity, goals)}
            circleSize={{ size: 220, circleWidth: 20, clearance: 5 }}
          />
        </View>
        {cards.map(({ activityKey, ...card }, index) => (
          <GoalCard
            key={`${activityKey} ${state.date}`}
            {...card}
            option={options?.[index]}
            isEmpty={activity?.hours.length === 0}
            reachedValue={activity?.[activityKey]}
          />
        ))}
        <View accessible style={[styles.steps, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
          <View style={styles.stepsHead}>
            <Text style={textTheme.textTitle1}>{strings('step').toUpperCase()}</Text>
            <Image source={imageTheme.targetStepsIcon} style={styles.icon} />
          </View>
          <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
          <Text style={[textTheme.textTitle8, styles.count]}>
            {activity ? _onNumberWithCommas(activity.steps) : NO_VALUE}
          </Text>
        </View>
      </FadeWhileLoading>
    </Page>
  );
}

// The title is a navigation parameter that the model sets whenever a day is selected, because the
// header is configured outside the component and cannot read the model's state.
TodayTargetStatisticScreenView.navigationOptions = ({
  navigation,
}: ScreenComponentProps<TodayTargetParams>): ScreenOptions => ({
  title: navigation.getParam('title'),
  right: <CalendarButton navigation={navigation} />,
});

const styles = StyleSheet.create({
  day: { gap: 20, paddingBottom: 34 },
  rings: { alignItems: 'center' },
  steps: {
    height: 111,
    marginHorizontal: 20,
    padding: 16,
    borderRadius: 20,
    justifyContent: 'space-between',
  },
  stepsHead: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  icon: { width: 24, height: 24 },
  divider: { height: 1 },
  count: { fontSize: 32 },
});
