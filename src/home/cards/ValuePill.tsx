/*
 * Lays out a pressable pill with a value and an optional icon in the top row, and a label with the
 * day of measurement below. Callers pass the value as finished text, including any unit or
 * placeholder. The day is derived here from the time of measurement.
 */
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { FadeWhileLoading } from '../../stats/FadeWhileLoading';
import { cardWidth, pillLabelFontSize, valueFontSize } from './cardSizes';
import { useDayLabel } from './useDayLabel';

interface ValuePillProps {
  value: string;
  label: string;
  isLoading: boolean;
  measuredAt: number | undefined;
  icon: ImageSourcePropType | undefined;
  onPress: () => void;
}

/** Shows a single value in half the height of a card. */
export function ValuePill({ value, label, isLoading, measuredAt, icon, onPress }: ValuePillProps) {
  // Without a day label, an underscore keeps the shape of the text, as in "label/_".
  const dayLabel = useDayLabel(measuredAt) ?? '_';
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <FadeWhileLoading isLoading={isLoading}>
      <Pressable
        accessibilityRole="button"
        onPress={onPress}
        style={[styles.pill, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
      >
        <View style={styles.row}>
          <Text numberOfLines={1} style={[textTheme.textTitle5, styles.value]}>
            {value}
          </Text>
          {icon && <Image source={icon} resizeMode="contain" style={styles.icon} />}
        </View>
        <Text
          numberOfLines={2}
          style={[textTheme.textTitle, styles.label, leftAligned]}
        >{`${label}/${dayLabel}`}</Text>
      </Pressable>
    </FadeWhileLoading>
  );
}

/**
 * All proportions follow cardWidth. At 165 the pill is 79.2 high with a radius of 74.25, more than
 * half its height, so its ends are fully round. The side padding of 21.45 keeps the text clear of
 * those curves.
 */
const styles = StyleSheet.create({
  pill: {
    width: cardWidth,
    height: 0.48 * cardWidth,
    borderRadius: 0.45 * cardWidth,
    paddingHorizontal: 0.13 * cardWidth,
    justifyContent: 'center',
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  value: { flex: 1, fontSize: valueFontSize },
  icon: { width: 24, height: 24 },
  label: { fontSize: pillLabelFontSize, letterSpacing: 0 },
});
