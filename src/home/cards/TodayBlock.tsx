/*
 * Draws the wide block with the day's steps, three totals and a ring for goal progress, all inside
 * one pressable area. The incoming activity is first checked against today's date, and both the
 * texts and the ring read the checked result. While data is awaited, the texts switch to a
 * placeholder, but the ring is still computed from the numbers. The same blockWidth goes to the
 * block's style and to the guardedCard wrapper.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { isSameDay } from '../../platform/dates/calendar';
import { _onNumberWithCommas } from '../../platform/texts';
import { Faint } from '../../stats/Faint';
import type { TodayTargetData } from '../../stats/goals/goals';
import { TodayTargetCirleView } from '../../stats/goals/TodayTargetCirleView';
import { NO_VALUE } from '../../stats/Headline';
import { HomeClickType } from '../HomeClickType';
import { type HomeActivity, noValues } from '../homeState';
import { guardedCard } from './guardedCard';
import { blockWidth, cardPadding, valueSize } from './measures';

interface TodayBlockProps {
  isWaiting: boolean;
  reached: HomeActivity;
  /**
   * Used as divisors for the ring, so the three goals read there must not be 0.
   */
  goals: TodayTargetData;
  /**
   * Optional: without it, a press does nothing.
   */
  onHomeClick?: (clickType: HomeClickType) => void;
}

/**
 * Kept outside the component, so each render passes the same object to the ring.
 */
const ringSizes = { size: 150, circleWidth: 15, clearance: 3 };

/** What today has come to, and how much of its goals that is. */
export const TodayBlock = guardedCard(function TodayBlock({
  isWaiting,
  goals,
  onHomeClick,
  ...props
}: TodayBlockProps) {
  // Activity from another day is replaced by noValues, so yesterday's steps don't appear as
  // today's after midnight. The prop stays inside props to leave the name reached to the checked
  // value; code below should not go back to props.reached.
  const reached = isSameDay(props.reached.time, useToday()) ? props.reached : noValues;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  // Affects only the texts. The ring gets plain ratios, so 300 of a goal of 400 becomes 0.75, and
  // 600 becomes 1.5, since nothing is capped here.
  const tell = (value: number) => (isWaiting ? NO_VALUE : _onNumberWithCommas(value));
  return (
    <Faint isWaiting={isWaiting}>
      <Pressable
        accessibilityRole="button"
        onPress={() => onHomeClick?.(HomeClickType.TodayTargetClickType)}
        style={[styles.block, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
      >
        <View style={styles.row}>
          <View style={[styles.today, { backgroundColor: colorTheme.tabChooseBackgroundColor }]}>
            <Text style={[textTheme.textTitle, { color: colorTheme.tabChooseTitleColor }]}>
              {strings('today')}
            </Text>
          </View>
          <View style={styles.steps}>
            <Image source={imageTheme.homeEverySteps} resizeMode="contain" style={styles.icon} />
            <Text numberOfLines={1} style={[textTheme.textTitle1, styles.shrinking]}>
              {`${strings('step')} ${tell(reached.stepValue)}`}
            </Text>
          </View>
        </View>
        <View style={styles.row}>
          <View style={styles.totals}>
            <Total value={tell(reached.kcalValue)} label={strings('calories')} />
            <Total value={tell(reached.exerDuration)} label={strings('moderate_to_high_intensity')} />
            <Total value={tell(reached.standTime)} label={strings('stand')} />
          </View>
          <TodayTargetCirleView
            circleSize={ringSizes}
            datasource={{
              heat: reached.kcalValue / goals.kcalValue,
              exercise: reached.exerDuration / goals.exerDuration,
              stand: reached.standTime / goals.standTime,
            }}
          />
        </View>
      </Pressable>
    </Faint>
  );
}, blockWidth);

/**
 * Expects text that tell has already formatted, so it needs to know nothing about waiting. The
 * value is cut to one line, while the label may wrap to a second.
 */
function Total({ value, label }: { value: string; label: string }) {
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
 * Both steps and shrinking need flexShrink, because React Native doesn't shrink items by default.
 * A long step text is then cut off instead of pushing past the edge of the row.
 */
const styles = StyleSheet.create({
  block: { width: blockWidth, borderRadius: 20, padding: cardPadding, gap: 8 },
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: 8 },
  today: { borderRadius: 20, paddingHorizontal: 10, paddingVertical: 4 },
  steps: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  shrinking: { flexShrink: 1 },
  icon: { width: 20, height: 20 },
  totals: { flex: 1, gap: 10 },
  value: { fontSize: valueSize },
});
