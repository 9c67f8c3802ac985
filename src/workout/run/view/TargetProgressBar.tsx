/*
 * Draws a bar with the target and the percentage reached below it. The percentage is calculated
 * once per render from the target and the workout state, and the same number sets the bar's width,
 * the accessibility value and the label, so they can't disagree.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Text } from '../../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import { SetTargetType } from '../../SetTargetType';
import { formatTarget } from '../../target/targetFormats';
import type { WorkoutTarget } from '../WorkoutModel';
import type { WorkoutState } from '../workoutState';
import { getTargetProgress } from './getTargetProgress';

/** Shows the progress towards the target of the workout. Renders nothing if there is no target. */
export function TargetProgressBar({ target, state }: { target: WorkoutTarget; state: WorkoutState }) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, colorTheme } = theme.theme;
  // This return has to stay below the context hook, because React needs the same hooks in the same
  // order on every render.
  if (target.topSelectType === SetTargetType.noTarget) return null;
  const progress = getTargetProgress(target, state);
  return (
    <View style={styles.target}>
      <View
        role="progressbar"
        aria-valuenow={progress}
        style={[styles.track, { backgroundColor: colorTheme.progressBackgroundColor2 }]}
      >
        <View style={[styles.track, { width: `${progress}%`, backgroundColor: colorTheme.accentColor }]} />
      </View>
      <View style={styles.labels}>
        <Text style={textTheme.sportUnitTitle}>{formatTarget(target, language.strings)}</Text>
        <Text style={textTheme.sportUnitTitle}>{`${progress}%`}</Text>
      </View>
    </View>
  );
}

/**
 * The track style serves both the background and the filled part, which keeps their height and
 * corners equal. Its hidden overflow clips the filled part to the rounded ends.
 */
const styles = StyleSheet.create({
  target: { width: 0.88 * WINDOW_WIDTH, alignSelf: 'center', gap: 8, marginTop: 20 },
  track: { height: 8, borderRadius: 4, overflow: 'hidden' },
  labels: { flexDirection: 'row', justifyContent: 'space-between' },
});
