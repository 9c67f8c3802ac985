/*
 * Draws one entry of a chart's legend: a small round dot in the given colour with its text beside
 * it. The dot can also be used on its own.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';

interface LegendItemProps {
  color: string;
  text: string;
}

/** Explains a colour of the chart. */
export function LegendItem({ color, text }: LegendItemProps) {
  // `getChartValues` in the tests reads a colour's text from the element right after its dot, so
  // the text has to stay the dot's next sibling.
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={styles.legend}>
      <ColorDot color={color} />
      <Text style={textTheme.textTitle25}>{text}</Text>
    </View>
  );
}

export const ColorDot = ({ color }: { color: string }) => (
  <View style={[styles.dot, { backgroundColor: color }]} />
);

/**
 * The dot is an 8 by 8 square; a radius of 4, half its side, makes it a circle.
 */
const styles = StyleSheet.create({
  legend: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
