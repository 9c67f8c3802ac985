/*
 * Draws a rounded bar whose filled part is as wide as the percentage, with the number centred on
 * top. It has no state: each new `progress` sets the width, the number's colour and the values for
 * screen readers.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

/** Shows the progress of a transfer to the watch, in percent. */
export function TransferProgressBar({ progress }: { progress: number }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { progressStartColor, progressCenterColor, progressEndColor } = colorTheme;
  // The filled part grows behind the number, so the number changes its colour.
  let textColor = progressStartColor;
  // 0 has the start colour, 1 to 55 the centre colour, and 56 or more the end colour. The second
  // condition must come last, because it overrides the first.
  if (progress > 0) textColor = progressCenterColor;
  if (progress > 55) textColor = progressEndColor;
  // The percentage refers to the width of the bar, so `progress` should be between 0 and 100.
  const fillStyle = { width: `${progress}%`, backgroundColor: colorTheme.accentColor } as const;
  return (
    <View
      accessibilityRole="progressbar"
      accessibilityLabel={language.strings('dia_please_wait')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={progress}
      style={[styles.bar, { backgroundColor: colorTheme.customDialProgressBgColor }]}
    >
      <View style={[styles.fill, fillStyle]} />
      <Text style={[textTheme.buttonTitle, { color: textColor }]}>{`${progress}%`}</Text>
    </View>
  );
}

/**
 * `overflow` cuts the corners of the filled part, which has no radius of its own, to the bar's
 * round ends.
 */
const styles = StyleSheet.create({
  bar: {
    width: '100%',
    height: 52,
    borderRadius: 26,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  fill: { position: 'absolute', left: 0, top: 0, bottom: 0 },
});
