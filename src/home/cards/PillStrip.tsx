import { StyleSheet, View } from 'react-native';
import { chartHeight } from './cardSizes';

/** Shows a row of coloured pills, as wide as a card's chart. */
export function PillStrip({ colors }: { colors: readonly string[] }) {
  return (
    <View style={styles.strip}>
      {colors.map((backgroundColor, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: pills differ only in their position
        <View key={index} style={[styles.pill, { backgroundColor }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', gap: 2, height: chartHeight },
  pill: { flex: 1, borderRadius: chartHeight / 2 },
});
