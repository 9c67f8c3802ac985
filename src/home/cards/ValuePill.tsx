import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { Faint } from '../../stats/Faint';
import { cardWidth, pillLabelSize, valueSize } from './measures';
import { useCardDay } from './useCardDay';

interface ValuePillProps {
  value: string;
  label: string;
  isWaiting: boolean;
  time: number | undefined;
  icon: ImageSourcePropType | undefined;
  onPress: () => void;
}

/** Half a card, for a single value. */
export function ValuePill({ value, label, isWaiting, time, icon, onPress }: ValuePillProps) {
  const day = useCardDay(time) ?? '_';
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <Faint isWaiting={isWaiting}>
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
        >{`${label}/${day}`}</Text>
      </Pressable>
    </Faint>
  );
}

const styles = StyleSheet.create({
  pill: {
    width: cardWidth,
    height: 0.48 * cardWidth,
    borderRadius: 0.45 * cardWidth,
    paddingHorizontal: 0.13 * cardWidth,
    justifyContent: 'center',
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  value: { flex: 1, fontSize: valueSize },
  icon: { width: 24, height: 24 },
  label: { fontSize: pillLabelSize, letterSpacing: 0 },
});
