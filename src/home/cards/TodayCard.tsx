/*
 * Shows steps, calories, exercise and standing time for the current day, with the last three also
 * drawn as progress in a ring. Data passes through two stages: the latest activity is reduced to
 * today's or to an empty one, and then formatted for the texts or divided by the goals for the
 * ring. Loading hides the numbers in the texts only. The whole card is a single button that
 * reports one click type to the home tab.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { isSameDay } from '../../platform/dates/calendar';
import { _onNumberWithCommas } from '../../platform/texts';
import { FadeWhileLoading } from '../../stats/FadeWhileLoading';
import type { TodayTargetData } from '../../stats/goals/goals';
import { TodayTargetCirleView } from '../../stats/goals/TodayTargetCirleView';
import { NO_VALUE } from '../../stats/Headline';
import { HomeClickType } from '../HomeClickType';
import { type DailyActivity, noActivity } from '../homeState';
import { cardPadding, rowWidth, valueFontSize } from './cardSizes';
import { withErrorBoundary } from './withErrorBoundary';

interface TodayCardProps {
  isLoading: boolean;
  /**
   * The most recent activity known, which can be from an earlier day; its time field tells which.
   */
  latestActivity: DailyActivity;
  /**
   * The ring divides by the calorie, exercise and standing goals, so these have to be above 0.
   */
  goals: TodayTargetData;
  onHomeClick?: (clickType: HomeClickType) => void;
}

/**
 * The ring's dimensions are fixed, unlike the card's width and the size of its values, which
 * follow the window.
 */
const ringSizes = { size: 150, circleWidth: 15, clearance: 3 };

/** Shows today's activity, and how much of the daily goals has been reached. */
export const TodayCard = withErrorBoundary(function TodayCard({
  isLoading,
  goals,
  onHomeClick,
  ...props
}: TodayCardProps) {
  // Compares days rather than trusting the data to be current: if the latest activity is from
  // yesterday, the card shows noActivity. useToday is a hook and is called here unconditionally,
  // which keeps the order of hooks the same in each render.
  const todayActivity = isSameDay(props.latestActivity.time, useToday()) ? props.latestActivity : noActivity;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  // The placeholder has to be chosen here, because noActivity and an activity still loading both
  // hold numbers that would otherwise be shown as real totals.
  const formatValue = (value: number) => (isLoading ? NO_VALUE : _onNumberWithCommas(value));
  return (
    <FadeWhileLoading isLoading={isLoading}>
      <Pressable
        accessibilityRole="button"
        onPress={() => onHomeClick?.(HomeClickType.TodayTargetClickType)}
        style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
      >
        <View style={styles.row}>
          <View style={[styles.today, { backgroundColor: colorTheme.tabChooseBackgroundColor }]}>
            <Text style={[textTheme.textTitle, { color: colorTheme.tabChooseTitleColor }]}>
              {strings('today')}
            </Text>
          </View>
          <View style={styles.steps}>
            <Image source={imageTheme.homeEverySteps} resizeMode="contain" style={styles.icon} />
            <Text numberOfLines={1} style={[textTheme.textTitle1, styles.stepsText]}>
              {`${strings('step')} ${formatValue(todayActivity.stepValue)}`}
            </Text>
          </View>
        </View>
        <View style={styles.row}>
          <View style={styles.totals}>
            <DailyTotal value={formatValue(todayActivity.kcalValue)} label={strings('calories')} />
            <DailyTotal
              value={formatValue(todayActivity.exerDuration)}
              label={strings('moderate_to_high_intensity')}
            />
            <DailyTotal value={formatValue(todayActivity.standTime)} label={strings('stand')} />
          </View>
          <TodayTargetCirleView
            circleSize={ringSizes}
            datasource={{
              heat: todayActivity.kcalValue / goals.kcalValue,
              exercise: todayActivity.exerDuration / goals.exerDuration,
              stand: todayActivity.standTime / goals.standTime,
            }}
          />
        </View>
      </Pressable>
    </FadeWhileLoading>
  );
}, rowWidth);

/**
 * Takes finished text instead of a number, which leaves separators and the loading placeholder to
 * formatValue. It reads the text theme from the context itself, so the card passes only the value
 * and its label.
 */
function DailyTotal({ value, label }: { value: string; label: string }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View>
      <Text numberOfLines={1} style={[textTheme.textTitle5, styles.value]}>
        {value}
      </Text>
      <Text numberOfLines={2} style={[textTheme.textTitle3, leftAligned]}>
        {label}
      </Text>
    </View>
  );
}

/**
 * With a window 390 wide, the card is 346 wide; two small cards of 165 and a gap of 15 take 345,
 * so the edges nearly line up. In the lower row, totals takes the width that the ring leaves.
 */
const styles = StyleSheet.create({
  card: { width: rowWidth, borderRadius: 20, padding: cardPadding, gap: 8 },
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: 8 },
  today: { borderRadius: 20, paddingHorizontal: 10, paddingVertical: 4 },
  steps: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  stepsText: { flexShrink: 1 },
  icon: { width: 20, height: 20 },
  totals: { flex: 1, gap: 10 },
  value: { fontSize: valueFontSize },
});
