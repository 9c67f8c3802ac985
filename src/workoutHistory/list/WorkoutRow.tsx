/*
 * Draws a workout as a row with the icon of its sport, its name, a summary line and the date. The
 * rows of a month form one panel: the first has rounded corners at the top, the last at the
 * bottom, and dividers separate them. The heights used for drawing are the same constants that the
 * list gets through `getWorkoutRowHeight`.
 */
import { memo } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { isolateLeftToRight } from '../../i18n/rightToLeft';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { _onNumberWithCommas } from '../../platform/texts';
import { DISTANCE_SPORTS } from '../distanceSports';
import { formatDistanceWithUnit } from '../workoutFormats';
import type { ExerciseHistoryItem } from '../workoutRecords';

interface WorkoutRowProps {
  row: ExerciseHistoryItem;
  isFirst?: boolean;
  isLast?: boolean;
  /**
   * Called with the row, so that all rows can share one function and `memo` can skip those that
   * haven't changed.
   */
  onPress: (row: ExerciseHistoryItem) => void;
}

const ROW_HEIGHT = 72;
const FIRST_ROW_MARGIN = 8;

/**
 * The margin counts as part of the first row, which takes 72 + 8 = 80. The others take 72. The
 * list adds up these values to place everything below.
 */
export const getWorkoutRowHeight = (isFirst = false) => ROW_HEIGHT + (isFirst ? FIRST_ROW_MARGIN : 0);

const sportTypeUtil = new WatchSportTypeUtil();

/**
 * Joins distance, calories and duration into one line. A sport outside `DISTANCE_SPORTS` has just
 * the last two.
 */
export function formatWorkoutSummary({
  sportType,
  exerciseValue,
  exerciseKcal,
  exerciseSpendTime,
}: ExerciseHistoryItem): string {
  // An empty array adds nothing when spread, so the line doesn't start with a stray space. A sport
  // with a distance shows it even if it is 0.
  const distance = DISTANCE_SPORTS.includes(sportType) ? [formatDistanceWithUnit(exerciseValue)] : [];
  const calories = `${_onNumberWithCommas(exerciseKcal)} kcal`;
  // The calories and the duration are isolated so that they keep their order within right-to-left
  // text. In the next step, `replace` with a string changes just the first space of each value,
  // which is enough for a number followed by its unit.
  const values = [...distance, isolateLeftToRight(calories), isolateLeftToRight(exerciseSpendTime)];
  // On narrow phones, the line may break between two values, but not between a number and its unit.
  return values.map((value) => value.replace(' ', '\u00a0')).join(' ');
}

/** Shows a workout of an expanded month. */
export const WorkoutRow = memo(function WorkoutRow({ row, isFirst, isLast, onPress }: WorkoutRowProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // The month comes first in the data: "03-09" is shown as 03/09 where the year goes first, and as
  // 09/03 elsewhere.
  const [month, day] = row.exerciseMonthday.split('-');
  const date = usesYearFirst(language.languageId) ? `${month}/${day}` : `${day}/${month}`;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onPress(row)}
      style={({ pressed }) => [
        styles.row,
        { backgroundColor: colorTheme.viewBackgroundColor, borderColor: colorTheme.flatListItemDividerColor },
        isFirst && styles.first,
        isLast && styles.last,
        pressed && styles.pressed,
      ]}
    >
      <Image source={sportTypeUtil._onChangeSportTypeImage(row.sportType, theme.theme)} style={styles.icon} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[textTheme.flatListItemTitle, leftAligned]}>
          {row.exerciseType}
        </Text>
        <Text numberOfLines={2} style={[textTheme.textTitle1, leftAligned]}>
          {formatWorkoutSummary(row)}
        </Text>
      </View>
      <Text style={textTheme.textTitle1}>{date}</Text>
    </Pressable>
  );
});

/**
 * React Native counts the border as part of the height, so a row stays 72 high with or without its
 * divider. `last` comes after `row` in the style array, which lets it remove the divider.
 */
const styles = StyleSheet.create({
  row: {
    height: ROW_HEIGHT,
    marginHorizontal: 20,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  first: { marginTop: FIRST_ROW_MARGIN, borderTopLeftRadius: 20, borderTopRightRadius: 20 },
  last: { borderBottomWidth: 0, borderBottomLeftRadius: 20, borderBottomRightRadius: 20 },
  icon: { width: 32, height: 32 },
  texts: { flex: 1, gap: 4 },
  pressed: { opacity: 0.6 },
});
