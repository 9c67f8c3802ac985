import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { getNumberFontSize, numberWidth } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { Faint } from '../../stats/Faint';
import { withBreaks } from './longWords';
import { cardPadding, cardWidth, contentWidth, headerSize, valueSize } from './measures';

interface HomeCardProps {
  title: string;
  isWaiting: boolean;
  /** The day that the card is of; without one it says that there is no data. */
  day: string | undefined;
  icon: ImageSourcePropType;
  onPress: () => void;
  /** What the chart comes down to, for those who can't see it. */
  summary?: string;
  background?: string;
  /** The colour of the texts on a ground of its own. */
  ink?: string;
  /** A card full of figures has no room for a second line. */
  titleLines?: 1 | 2 | 3;
  children: ReactNode;
}

/** A square card: what it is about and of which day, and its content at the foot. */
export function HomeCard(props: HomeCardProps) {
  const { title, isWaiting, icon, onPress, summary, background, ink, titleLines = 2, children } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const day = props.day ?? (isWaiting ? ' ' : language.strings('no_data'));
  const color = ink && { color: ink };
  return (
    <Faint isWaiting={isWaiting}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={
          summary === undefined ? undefined : [title, day, summary].filter(Boolean).join(', ')
        }
        onPress={onPress}
        style={[styles.card, { backgroundColor: background ?? colorTheme.viewBackgroundColor1 }]}
      >
        <View style={styles.header}>
          <View style={styles.texts}>
            <Text
              numberOfLines={titleLines}
              android_hyphenationFrequency="normal"
              style={[textTheme.textTitle1, styles.headerText, color]}
            >
              {withBreaks(title)}
            </Text>
            <Text numberOfLines={1} style={[textTheme.textTitle3, styles.headerText, color]}>
              {day}
            </Text>
          </View>
          <Image source={icon} resizeMode="contain" style={styles.icon} />
        </View>
        {children}
      </Pressable>
    </Faint>
  );
}

interface CardNumberProps {
  value: string | number;
  unit: string;
  ink?: string;
}

/** A long unit takes a second line before it gets any smaller. */
const SMALLEST_UNIT = 8;

export function CardNumber({ value, unit, ink }: CardNumberProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const color = ink && { color: ink };
  const number = { ...textTheme.textTitle5, fontSize: valueSize };
  const fontSize = getNumberFontSize(value, number, 0.7 * contentWidth);
  const unitRoom = contentWidth - numberWidth(value, { ...number, fontSize });
  const unitSize = Math.max(SMALLEST_UNIT, getTextFontSize(` ${unit}`, textTheme.textTitle1, unitRoom));
  return (
    <Text numberOfLines={2} style={[number, styles.value, { fontSize }, color]}>
      {value}
      <Text style={[textTheme.textTitle1, { fontSize: unitSize }, color]}>{` ${unit}`}</Text>
    </Text>
  );
}

interface ChartEndsProps {
  left: string;
  right: string;
  ink?: string;
  /** So that neither label runs into the other. */
  labelWidth?: number;
}

/** What stands under the two ends of a card's chart. */
export function ChartEnds({ left, right, ink, labelWidth = contentWidth / 2 }: ChartEndsProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const label = [textTheme.textTitle25, ink && { color: ink }, { maxWidth: labelWidth }];
  return (
    <View style={styles.ends}>
      <Text numberOfLines={1} style={label}>
        {left}
      </Text>
      <Text numberOfLines={1} style={[label, styles.right]}>
        {right}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: cardWidth,
    height: cardWidth,
    borderRadius: 20,
    paddingHorizontal: cardPadding,
    paddingVertical: 14,
    justifyContent: 'space-between',
  },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 4 },
  texts: { flex: 1 },
  // Scripts with tall letters, such as Arabic, would else need more height than the card has.
  headerText: { fontSize: headerSize, lineHeight: headerSize * 1.3, letterSpacing: 0.25 },
  icon: { width: 24, height: 24 },
  value: { lineHeight: valueSize * 1.2 },
  ends: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 3 },
  right: { textAlign: 'right' },
});
