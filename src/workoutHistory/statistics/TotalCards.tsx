/*
 * Shows the totals of a period as square cards. createTotalCards first decides which totals exist
 * and formats them as plain data without any styling, so it can be tested without rendering. The
 * component then adds colours, translates titles and units, and shrinks long values to the width
 * of a card. Calories and steps are the one pair that can share a card.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { translateIfKey } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { convertSpeedToUserUnit, getSpeedUnitLabel } from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import type { ExerciseStatistics } from './exerciseStatistics';

interface CardValue {
  titleKey?: TranslationKey;
  value: string | number;
  /** Key of a text, or the text itself. */
  unit?: string;
}

interface TotalCard {
  /**
   * Also selects the colours and serves as the React key, so a type must not occur twice in the
   * list.
   */
  type: 'duration' | 'energy' | 'heartRate' | 'count' | 'speed';
  /** Values on the card. Two values share the space of one. */
  values: readonly CardValue[];
}

/** Creates a card for each total that exists. */
export function createTotalCards(total: ExerciseStatistics['total']): TotalCard[] {
  const { totalDuration, totalCalories, totalSteps, totalAvgHeartRate, totalCount, totalAvgSpeed } = total;
  const cards: TotalCard[] = [];
  // Skips a missing duration as well as an empty text.
  if (totalDuration) {
    cards.push({ type: 'duration', values: [{ titleKey: 'target_duration', value: totalDuration }] });
  }
  // Both values default to 0, so missing calories or steps are treated like a total of zero and
  // left out.
  const energyValues = createEnergyValues(totalCalories, totalSteps);
  if (energyValues.length > 0) cards.push({ type: 'energy', values: energyValues });
  if (totalAvgHeartRate) {
    cards.push({
      type: 'heartRate',
      values: [{ titleKey: 'heart_rate', value: totalAvgHeartRate, unit: 'times_min' }],
    });
  }
  // Unlike the other totals, a count of 0 is shown, so only a missing count leaves out the card.
  if (totalCount !== undefined) {
    cards.push({
      type: 'count',
      values: [{ titleKey: 'excercise_times', value: _onNumberWithCommas(totalCount), unit: 'frequency' }],
    });
  }
  if (totalAvgSpeed) {
    // The cloud's speed is in kilometres per hour. For a user with miles, 10 becomes 6.21.
    const value = convertSpeedToUserUnit(totalAvgSpeed);
    cards.push({ type: 'speed', values: [{ titleKey: 'average_pace', value, unit: getSpeedUnitLabel() }] });
  }
  return cards;
}

/** Creates the values for calories and steps. If there are both, they have no titles, because they share a card. */
function createEnergyValues(totalCalories = 0, totalSteps = 0): CardValue[] {
  const calories = { value: _onNumberWithCommas(totalCalories), unit: 'unit_kilocalorie' };
  const steps = { value: _onNumberWithCommas(totalSteps), unit: 'unit_step' };
  // With 1,200 calories and 0 steps this is false, and the next line returns a single value with a
  // title.
  if (totalCalories && totalSteps) return [calories, steps];
  if (totalCalories) return [{ titleKey: 'unit_kilocalorie', ...calories }];
  if (totalSteps) return [{ titleKey: 'step', ...steps }];
  return [];
}

/** Shows the totals of the period, two cards per line. */
export function TotalCards({ total }: Pick<ExerciseStatistics, 'total'>) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // Used both for measuring the text and for drawing it, so the two must stay the same. The size
  // from the styles replaces that of the theme and is the starting point for the measurement.
  const valueStyle = { ...textTheme.textTitle8, ...styles.value };
  // Types that are not listed here get the normal card background and keep the text colour of the
  // theme.
  const cardStyles: Partial<Record<TotalCard['type'], { backgroundColor: string; color: string }>> = {
    duration: { backgroundColor: colorTheme.accentColor, color: '#FFFFFF' },
    speed: {
      backgroundColor: colorTheme.sportStaticPaceBgColor,
      color: colorTheme.sportStaticPaceTvColor,
    },
  };
  return (
    <View style={styles.cards}>
      {createTotalCards(total).map(({ type, values }) => {
        const { backgroundColor = colorTheme.viewBackgroundColor1, color } = cardStyles[type] ?? {};
        const textColor = color ? { color } : undefined;
        return (
          <View key={type} style={styles.card}>
            {values.map(({ titleKey, value, unit }) => (
              <View key={unit ?? type} accessible style={[styles.valueBox, { backgroundColor }]}>
                {titleKey && (
                  <Text style={[textTheme.textTitle1, styles.label, textColor]}>{strings(titleKey)}</Text>
                )}
                <Text
                  numberOfLines={1}
                  style={[
                    valueStyle,
                    { fontSize: getTextFontSize(String(value), valueStyle, MAX_TEXT_WIDTH) },
                    textColor,
                  ]}
                >
                  {value}
                </Text>
                {unit && (
                  <Text style={[textTheme.textTitle1, styles.label, textColor]}>{translateIfKey(unit)}</Text>
                )}
              </View>
            ))}
          </View>
        );
      })}
    </View>
  );
}

/**
 * The 60 are the margins of 20 on both sides and the gap of 20 between two cards. A window 360
 * wide gives cards of 150. If the margin or gap in the styles changes, this must change too, or
 * the second card wraps to the next line.
 */
const CARD_SIZE = (WINDOW_WIDTH - 60) / 2;
const PADDING = 16;
/**
 * The text measurement assumes letters. Digits and punctuation marks are narrower, so allow 15% more than the width of
 * the card.
 */
const MAX_TEXT_WIDTH = 1.15 * (CARD_SIZE - 2 * PADDING);

/**
 * The value's font grows with the window up to 32, so a width of 360 gives 25.2. The boxes have
 * flex 1, so a single value fills its card and two values split the height.
 */
const styles = StyleSheet.create({
  value: { fontSize: Math.min(32, WINDOW_WIDTH * 0.07) },
  // Otherwise scripts with tall letters, such as Arabic, would leave no space for the value.
  label: { ...leftAligned, lineHeight: 15 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 20, margin: 20 },
  card: { width: CARD_SIZE, height: CARD_SIZE, gap: 12 },
  valueBox: {
    flex: 1,
    paddingHorizontal: PADDING,
    paddingVertical: 8,
    borderRadius: 20,
    justifyContent: 'space-around',
  },
});
