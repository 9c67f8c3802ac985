import { StyleSheet, View } from 'react-native';
import { chartHeight } from './cardSizes';

/** A row of round marks, one for each colour, as wide as the charts. */
export function PillStrip({ colors }: { colors: readonly string[] }) {
  return (
    <View style={styles.strip}>
      {colors.map((backgroundColor, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a mark is its place
        <View key={index} style={[styles.pill, { backgroundColor }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', gap: 2, height: chartHeight },
  pill: { flex: 1, borderRadius: chartHeight / 2 },
});
