/*
 * Draws a horizontal bar that fills up with the points, a thin line at the goal and the labels 0
 * and 100 below. Fill, line and label row derive from the same constant, so they stay aligned if
 * the goal moves.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';

/** Position of the goal of 100 points. The rest of the bar is for higher scores. */
const GOAL_POSITION = 0.86;

/** Shows the total score of seven days as a bar. */
export function ScoreBar({ points }: { points: number }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // 100 points fill 0.86 of the track, 50 points 0.43. The track is full from about 116.3 points
  // (100 / 0.86); the clamp keeps higher or negative scores from giving a width outside 0 to 100%.
  const filledFraction = Math.min(Math.max((points / 100) * GOAL_POSITION, 0), 1);
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
      <Text style={textTheme.textTitle1}>{language.strings('vitality_score_7_day').toUpperCase()}</Text>
      <View style={[styles.track, { backgroundColor: colorTheme.sportDetailHeartBgColor }]}>
        <View
          style={{
            width: `${filledFraction * 100}%`,
            height: '100%',
            backgroundColor: colorTheme.sportDetailHeartFgColor,
          }}
        />
        <View style={styles.goal} />
      </View>
      <View style={styles.ends}>
        <Text style={textTheme.textTitle25}>0</Text>
        <Text style={[textTheme.textTitle25, styles.hundred]}>100</Text>
      </View>
    </View>
  );
}

/**
 * The row of labels ends at the goal. The negative margin, half of the label's width of 20,
 * centres "100" there.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 10 },
  track: { height: 20, borderRadius: 10, overflow: 'hidden' },
  goal: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: `${GOAL_POSITION * 100}%`,
    width: 2,
    backgroundColor: '#FFFFFF',
  },
  ends: { width: `${GOAL_POSITION * 100}%`, flexDirection: 'row', justifyContent: 'space-between' },
  hundred: { width: 20, marginRight: -10, textAlign: 'center' },
});
