/*
 * Draws the card of a month, with its name, an arrow for the expanded state and three totals in
 * columns. The card has a fixed height, which is exported together with the gap above it so that
 * the list can compute positions without measuring. The parent holds the expanded state and
 * changes it when the card reports a tap.
 */
import { memo } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { Strings, translateIfKey } from '../../i18n/lookup';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { formatCalories, formatCount, formatTotalDistance, getDistanceUnitLabel } from '../workoutFormats';
import type { ExerciseHistorySection } from '../workoutRecords';

interface MonthCardProps {
  month: ExerciseHistorySection;
  isExpanded: boolean;
  /**
   * Gets the month itself, so the parent can pass one unchanging function to all cards. A new
   * function for each render would defeat `memo`.
   */
  onPress: (month: ExerciseHistorySection) => void;
}

const CARD_HEIGHT = 116;
const GAP = 15;
const MARGIN = 20;
const PADDING = 16;
/**
 * Width inside the margins and padding of both sides: 360 - 2 * (20 + 16) = 288 on a window 360
 * wide.
 */
const CONTENT_WIDTH = WINDOW_WIDTH - 2 * (MARGIN + PADDING);
/**
 * Includes the gap, because the card has it as its top margin: 116 + 15 = 131. Anything that
 * changes the space a card takes must go through these constants, or the list's computed positions
 * no longer fit.
 */
export const MONTH_CARD_HEIGHT = CARD_HEIGHT + GAP;

/** Formats a month such as "2026-03" in the user's language. */
export function formatMonth(date: string, languageId: string): string {
  // "2026-03" is split into "2026" and "03". The form with the year first keeps the zero of "03",
  // while the other form converts it to the number 3 to look up the month's name.
  const [year = '', month = ''] = date.split('-');
  if (usesYearFirst(languageId)) return `${year}${Strings('year')}${month}${Strings('month_name')}`;
  return `${translateIfKey(DateTimeChangeTool.instance._onChangeMonths(Number(month)))}, ${year}`;
}

/** Shows the totals of a month. A tap shows or hides its workouts. */
export const MonthCard = memo(function MonthCard({ month, isExpanded, onPress }: MonthCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings, languageId } = language;
  const { totalDistance, totalCount, totalCalories } = month.totalData;
  // The fractions are minimum widths and add up to 0.853, so the columns line up from card to card
  // while a long value can still widen its own. With a content width of 288 they are about 115, 52
  // and 79, and the remaining 42 is divided between the two gaps. The units also serve as React
  // keys, so they must differ from each other.
  const cells = [
    { widthFraction: 0.398, value: formatTotalDistance(totalDistance), unit: getDistanceUnitLabel() },
    { widthFraction: 0.18, value: formatCount(totalCount), unit: strings('number_times') },
    { widthFraction: 0.275, value: formatCalories(totalCalories), unit: strings('unit_kilocalorie') },
  ] as const;
  return (
    <Pressable
      accessibilityRole="button"
      aria-expanded={isExpanded}
      onPress={() => onPress(month)}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: colorTheme.viewBackgroundColor },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.head}>
        <Text style={textTheme.flatListItemTitle}>{formatMonth(month.timeData, languageId)}</Text>
        <Image
          source={isExpanded ? imageTheme.homeUpArrowIcon : imageTheme.homeDownArrowIcon}
          style={styles.arrow}
        />
      </View>
      <View style={styles.cells}>
        {cells.map(({ widthFraction, value, unit }) => (
          <View key={unit} style={{ minWidth: widthFraction * CONTENT_WIDTH }}>
            <Text numberOfLines={1} style={[textTheme.textTitle8, styles.value]}>
              {value}
            </Text>
            <Text
              numberOfLines={1}
              style={[
                textTheme.textTitle1,
                leftAligned,
                { fontSize: getTextFontSize(unit, textTheme.textTitle1, widthFraction * CONTENT_WIDTH) },
              ]}
            >
              {unit}
            </Text>
          </View>
        ))}
      </View>
    </Pressable>
  );
});

/**
 * The font size of the values follows the window: 25.2 at a width of 360, and no more than 32,
 * which is reached at about 457.
 */
const styles = StyleSheet.create({
  card: {
    height: CARD_HEIGHT,
    marginTop: GAP,
    marginHorizontal: MARGIN,
    padding: PADDING,
    borderRadius: 20,
    justifyContent: 'space-between',
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 24, height: 24 },
  cells: { flexDirection: 'row', justifyContent: 'space-between' },
  value: { fontSize: Math.min(32, WINDOW_WIDTH * 0.07) },
  pressed: { opacity: 0.6 },
});
