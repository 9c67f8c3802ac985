import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';

interface FilledBarProps {
  /** Filled part of the bar, from 0 to 1. */
  filledFraction: number;
  text: string;
  /** Width that the text needs. If the filled part is narrower, the text is shown next to it. */
  textWidth: number;
}

export const barWidth = WINDOW_WIDTH - 70;

/** Shows a bar with a filled part. The text is inside the filled part, or next to it if there isn't enough space. */
export function FilledBar({ filledFraction, text, textWidth }: FilledBarProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const filledWidth = barWidth * filledFraction;
  const isTextInside = filledWidth > textWidth;
  const color = isTextInside ? colorTheme.sportDetailHeartTextColor : colorTheme.tabNavTitleChooseColor;
  const textPosition = isTextInside ? { right: barWidth - filledWidth + 8 } : { left: filledWidth + 6 };
  return (
    <View style={[styles.track, { backgroundColor: colorTheme.sportDetailHeartBgColor }]}>
      <View
        style={[styles.fill, { width: filledWidth, backgroundColor: colorTheme.sportDetailHeartFgColor }]}
      />
      <Text numberOfLines={1} style={[textTheme.textTitle1, styles.text, textPosition, { color }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  track: { width: barWidth, height: 18, borderRadius: 9, alignSelf: 'center', overflow: 'hidden' },
  fill: { height: 18, borderRadius: 9 },
  text: { position: 'absolute', lineHeight: 18, fontSize: 12, letterSpacing: 1 },
});
