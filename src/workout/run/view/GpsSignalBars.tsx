/*
 * Draws three small bars in a row and highlights as many as the signal number says, with the
 * theme's colours.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';

const BARS = [0, 1, 2];

/**
 * With a signal of 2, bars 0 and 1 pass the comparison and bar 2 doesn't. A negative signal
 * highlights none and is announced as 0/3.
 */
export function GpsSignalBars({ signal }: { signal: number }) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  return (
    <View accessible accessibilityLabel={`Gps ${Math.max(0, signal)}/${BARS.length}`} style={styles.bars}>
      {BARS.map((bar) => (
        <View
          key={bar}
          style={[
            styles.bar,
            {
              backgroundColor:
                bar < signal ? colorTheme.flatListItemDividerColor1 : colorTheme.progressBackgroundColor2,
            },
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', gap: 5 },
  bar: { width: 4, height: 10 },
});
