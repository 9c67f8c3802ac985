/*
 * Turns the workout state into formatted text: a large distance with its unit, and a row of three
 * labelled values below. Units follow the miles setting, the movement picks the label for speed or
 * pace, and the phase picks one colour shared by the measured values. It holds no state of its
 * own, so what is shown changes with the props and the context.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { centerDigits, getNumberFontSize } from '../../../app/theme/digits';
import { Text } from '../../../app/widgets/Text';
import { formatDistance, getPaceUnitLabel, getSpeedUnitLabel, usesMiles } from '../../../platform/distances';
import { _onNumberWithCommas, _toUpperCaseFirst } from '../../../platform/texts';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import type { MovementType } from '../../phoneSports';
import { formatDuration } from '../workoutCalculations';
import type { WorkoutState } from '../workoutState';

/** Shows the distance in large type, and pace, time and calories below. They are faded during a pause. */
export function WorkoutMeasurements({ state, movement }: { state: WorkoutState; movement: MovementType }) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, colorTheme } = theme.theme;
  const { strings } = language;
  const { status, distanceKm, speed, sportTimes, calory } = state;
  // The movement affects just the label and unit. The speed field is printed as it comes for both,
  // without conversion here, so the state has to supply the figure that fits the label.
  const [speedLabel, speedUnit] =
    movement === 'walk' ? [strings('pace'), getPaceUnitLabel()] : [strings('speed'), getSpeedUnitLabel()];
  const distance = formatDistance(distanceKm);
  // Works on the formatted string, since the number of characters on screen matters for the fit.
  // The available width is the window less 60.
  const fontSize = getNumberFontSize(distance, textTheme.progressSportTitle, WINDOW_WIDTH - 60);
  // The font's default line height would leave no space for a tip on small phones.
  const sizeStyle = { fontSize, lineHeight: fontSize };
  // Not just a pause gets the second colour: preparing and countdown do too, as anything other
  // than 'running' falls through to it.
  const color = status.phase === 'running' ? colorTheme.progressEndColor1 : colorTheme.progressEndColor2;
  return (
    <View style={styles.container}>
      <View style={styles.distance}>
        <Text
          numberOfLines={1}
          style={[textTheme.progressSportTitle, sizeStyle, { color }, centerDigits(sizeStyle)]}
        >
          {distance}
        </Text>
        <Text style={[textTheme.sportUnitTitle, { color }]}>
          {_toUpperCaseFirst(strings(usesMiles() ? 'mi' : 'kilometre'))}
        </Text>
      </View>
      <View style={styles.row}>
        <LabelledValue
          value={_onNumberWithCommas(speed)}
          label={usesMiles() ? `${speedLabel} (${speedUnit})` : speedLabel}
          color={color}
        />
        <LabelledValue value={formatDuration(sportTimes)} label={strings('timecost')} color={color} />
        <LabelledValue value={String(Math.round(calory))} label={strings('unit_kilocalorie')} color={color} />
      </View>
    </View>
  );
}

/** Shows a value above its label. */
export function LabelledValue({ value, label, color }: { value: string; label: string; color?: string }) {
  // Without a colour, the style entry is undefined, which React Native ignores, and the value
  // keeps the theme's colour. The label keeps it in any case.
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={styles.labelledValue}>
      <Text numberOfLines={1} style={[textTheme.sportValueTitle1, styles.value, color && { color }]}>
        {value}
      </Text>
      <Text numberOfLines={1} style={textTheme.sportUnitTitle}>
        {label}
      </Text>
    </View>
  );
}

/**
 * The value's font size overrides the theme's because it comes later in the style array. A window
 * of 360 gives 18, and from 400 upwards it stays at 20.
 */
const styles = StyleSheet.create({
  container: { flex: 1, justifyContent: 'space-evenly' },
  distance: { alignItems: 'center' },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  // A duration has eight wide characters, which have to fit.
  value: { fontSize: Math.min(20, 0.05 * WINDOW_WIDTH) },
  labelledValue: { flex: 1, alignItems: 'center', gap: 8 },
});
