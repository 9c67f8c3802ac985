/*
 * Draws the card of one month, with its title, an arrow for folded or unfolded, and three totals
 * side by side. The card has a fixed height, which is exported together with the gap above it so
 * that the list can compute places without measuring. A tap only reports the month; whether it is
 * unfolded comes from outside.
 */
import { memo } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { Strings, translateIfKey } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { width } from '../../platform/windowSize';
import { caloriesText, countText, distanceUnit, totalDistanceText } from '../distances';
import type { ExerciseHistorySection } from '../workoutRecords';

interface MonthCardProps {
  month: ExerciseHistorySection;
  isUnfolded: boolean;
  onPress: (month: ExerciseHistorySection) => void;
}

const cardHeight = 116;
const gap = 15;
const margin = 20;
const padding = 16;
/**
 * What is left between margins and padding on both sides: a window 390 wide leaves 390 - 2 * (20 +
 * 16) = 318.
 */
const contentWidth = width - 2 * (margin + padding);
/**
 * The card with the gap above it, 116 + 15 = 131. The style has to use the same two constants, or
 * the list's offsets would drift further with each month.
 */
export const foldedHeight = cardHeight + gap;

/** "2026-03" in the user's words. */
function monthTitle(date: string, languageId: string): string {
  // The month is kept as text here: Chinese shows it as it stands, with its leading zero, while
  // the other languages look up the name by number, 3 for "03".
  const [year = '', month = ''] = date.split('-');
  if (languageId.startsWith('zh')) return `${year}${Strings('year')}${month}${Strings('month_name')}`;
  return `${translateIfKey(DateTimeChangeTool.instance._onChangeMonths(Number(month)))}, ${year}`;
}

/** What a month comes to. Its workouts show after a tap. */
export const MonthCard = memo(function MonthCard({ month, isUnfolded, onPress }: MonthCardProps) {
  // The theme and language come from the context and not from the props, so a change of either
  // redraws the card in spite of memo.
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings, languageId } = language;
  const { totalDistance, totalCount, totalCalories } = month.totalData;
  // The shares add up to 0.853 of the content's width, and the rest becomes the space between the
  // cells. On a content width of 318 the first cell gets about 127. The unit also serves as the
  // cell's key, so the three units have to differ.
  const cells = [
    { share: 0.398, value: totalDistanceText(totalDistance), unit: distanceUnit() },
    { share: 0.18, value: countText(totalCount), unit: strings('number_times') },
    { share: 0.275, value: caloriesText(totalCalories), unit: strings('unit_kilocalorie') },
  ] as const;
  return (
    <Pressable
      accessibilityRole="button"
      aria-expanded={isUnfolded}
      onPress={() => onPress(month)}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: colorTheme.viewBackgroundColor },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.head}>
        <Text style={textTheme.flatListItemTitle}>{monthTitle(month.timeData, languageId)}</Text>
        <Image
          source={isUnfolded ? imageTheme.homeUpArrowIcon : imageTheme.homeDownArrowIcon}
          style={styles.arrow}
        />
      </View>
      <View style={styles.cells}>
        {cells.map(({ share, value, unit }) => (
          <View key={unit} style={{ width: share * contentWidth }}>
            <Text numberOfLines={1} style={[textTheme.textTitle8, styles.value]}>
              {value}
            </Text>
            <Text
              numberOfLines={1}
              style={[
                textTheme.textTitle1,
                leftAligned,
                { fontSize: getTextFontSize(unit, textTheme.textTitle1, share * contentWidth) },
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
 * The height is fixed, so larger contents would not make the card grow. The values shrink with the
 * window: 7 percent of 390 is 27.3, and the limit of 32 is reached at a width of about 458.
 */
const styles = StyleSheet.create({
  card: {
    height: cardHeight,
    marginTop: gap,
    marginHorizontal: margin,
    padding,
    borderRadius: 20,
    justifyContent: 'space-between',
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 24, height: 24 },
  cells: { flexDirection: 'row', justifyContent: 'space-between' },
  value: { fontSize: Math.min(32, width * 0.07) },
  pressed: { opacity: 0.6 },
});
