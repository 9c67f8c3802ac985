/*
 * Shows a workout's values in two parts: a coloured band with the sport, its main value, the user
 * and a speed bar, and a row with the other values below. The sport decides which value is the
 * main one and which go into the row. Values arrive here as formatted text paired with a
 * translation key for the unit, which is translated only when it's drawn.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { SportTypeKey } from '../../device/sportTypes';
import type { TranslationKey } from '../../i18n/registers';
import { usesMiles } from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { DISTANCE_SPORTS } from '../distanceSports';
import type { ExerciseHistoryItem } from '../workoutRecords';
import { formatStartTime, formatWorkoutDistance, getSpeedBarProps } from './detailFormats';
import { barWidth, FilledBar } from './FilledBar';

interface SportDetailCardViewProps {
  headUrl: string | undefined;
  nickName: string | undefined;
  /**
   * A tuple with exactly one workout, so the first element can be read without a check for
   * undefined.
   */
  exerciseHistoryData: readonly [ExerciseHistoryItem];
}

/**
 * The unit also serves as the React key in the row of other values, so a unit must not occur twice
 * in one list.
 */
type WorkoutValue = readonly [value: string, unit: TranslationKey];

/** Returns the main value of a workout, and the values that are shown below it. */
function getWorkoutValues(workout: ExerciseHistoryItem): {
  mainValue?: WorkoutValue;
  otherValues: WorkoutValue[];
} {
  // Missing steps are shown as 0. The duration is used as it is, so it must already be formatted.
  const { sportType, exerciseValue, exerciseStep = 0, exerciseSpendTime, exerciseKcal } = workout;
  const distance: WorkoutValue = [formatWorkoutDistance(exerciseValue), usesMiles() ? 'mi' : 'kilometre'];
  const duration: WorkoutValue = [exerciseSpendTime, 'timecost'];
  const calories: WorkoutValue = [_onNumberWithCommas(exerciseKcal), 'unit_kilocalorie'];
  // Cycling is decided before the list of distance sports is consulted. It has no main value, so
  // its distance moves into the row, and steps are left out.
  if (sportType === SportTypeKey.outdoor_cycling) return { otherValues: [distance, duration, calories] };
  // Without a distance, the calories become the main value and only the duration remains for the
  // row.
  if (!DISTANCE_SPORTS.includes(sportType)) return { mainValue: calories, otherValues: [duration] };
  return {
    mainValue: distance,
    otherValues: [[_onNumberWithCommas(exerciseStep), 'Step'], duration, calories],
  };
}

/** Shows the main values of a workout, and the user. */
export function SportDetailCardView({ headUrl, nickName, exerciseHistoryData }: SportDetailCardViewProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings, languageId } = language;
  const [workout] = exerciseHistoryData;
  const { mainValue, otherValues } = getWorkoutValues(workout);
  // Undefined if the sport has no pace or speed to show, and then the band has no bar. In a window
  // 390 wide, the bar is 320 wide and its text is given 78, so a fraction of 0.2 fills 64 and the
  // text goes next to the filled part.
  const speedBar = getSpeedBarProps(workout);
  return (
    <View style={styles.card}>
      <View style={[styles.band, { backgroundColor: colorTheme.accentColor }]}>
        <View style={styles.head}>
          <View style={styles.main}>
            <Text style={[textTheme.sportTypeTitle, leftAligned]}>{workout.exerciseType}</Text>
            {mainValue && (
              <View style={styles.value}>
                <Text style={[textTheme.sportDistanceTitle, styles.large]}>{mainValue[0]}</Text>
                <Text style={textTheme.sportUnitTitle}>{strings(mainValue[1])}</Text>
              </View>
            )}
          </View>
          <View style={styles.user}>
            <Image source={headUrl ? { uri: headUrl } : imageTheme.userIcon} style={styles.picture} />
            <Text numberOfLines={1} style={textTheme.sportUnitTitle}>
              {nickName || strings('not_set')}
            </Text>
            <Text style={textTheme.sportUnitTitle}>
              {formatStartTime(workout.exerciseTimeDate, languageId)}
            </Text>
          </View>
        </View>
        {speedBar && <FilledBar {...speedBar} textWidth={barWidth * 0.15 + 30} />}
      </View>
      <View style={[styles.others, { backgroundColor: colorTheme.backGroundColor1 }]}>
        {otherValues.map(([value, unit]) => (
          <View key={unit} style={styles.other}>
            <Text numberOfLines={1} style={[textTheme.sportValueTitle1, styles.otherValue]}>
              {value}
            </Text>
            <Text style={[textTheme.sportUnitTitle, leftAligned]}>{strings(unit)}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The font sizes shrink on narrow windows: the main value gets 36 at a width of 360, and its limit
 * of 42 from a width of 420 on.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  band: { paddingVertical: 16, gap: 12 },
  head: { flexDirection: 'row', paddingHorizontal: 16, gap: 12 },
  main: { flex: 1, gap: 8 },
  value: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 },
  large: { fontSize: Math.min(42, WINDOW_WIDTH * 0.1) },
  user: { alignItems: 'flex-end', gap: 4, maxWidth: '50%' },
  picture: { width: 45, height: 45, borderRadius: 23 },
  others: { flexDirection: 'row', padding: 16, gap: 12 },
  other: { flexGrow: 1, flexShrink: 1 },
  otherValue: { fontSize: Math.min(20, WINDOW_WIDTH * 0.052) },
});
