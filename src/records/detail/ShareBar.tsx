import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { width } from '../../platform/windowSize';

interface ShareBarProps {
  /** 0 to 1 */
  share: number;
  text: string;
  /** A fill no wider than this has its text beside it. */
  textWidth: number;
}

export const barWidth = width - 70;

/** A bar that is filled so far. Its text stands where it can be read: on the fill, or else behind it. */
export function ShareBar({ share, text, textWidth }: ShareBarProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const filled = barWidth * share;
  const fits = filled > textWidth;
  const color = fits ? colorTheme.sportDetailHeartTextColor : colorTheme.tabNavTitleChooseColor;
  const place = fits ? { right: barWidth - filled + 8 } : { left: filled + 6 };
  return (
    <View style={[styles.track, { backgroundColor: colorTheme.sportDetailHeartBgColor }]}>
      <View style={[styles.fill, { width: filled, backgroundColor: colorTheme.sportDetailHeartFgColor }]} />
      <Text numberOfLines={1} style={[textTheme.textTitle1, styles.text, place, { color }]}>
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
