import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { getNumberFontSize, getNumberWidth } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { FadeWhileLoading } from '../../stats/FadeWhileLoading';
import { cardPadding, cardWidth, contentWidth, headerFontSize, valueFontSize } from './cardSizes';

interface HomeCardProps {
  title: string;
  isLoading: boolean;
  /** The day of the card's data, e.g. "Today". If it is undefined, the card shows "No data". */
  dayLabel: string | undefined;
  icon: ImageSourcePropType;
  onPress: () => void;
  /** Describes the chart for screen readers. */
  chartSummary?: string;
  backgroundColor?: string;
  /** Text colour for a card with its own background. */
  textColor?: string;
  /** Maximum number of lines for the title. Cards with many values have space for only one. */
  maxTitleLines?: 1 | 2 | 3;
  children: ReactNode;
}

/** A square card with a title, the day of its data, and its content at the bottom. */
export function HomeCard(props: HomeCardProps) {
  const {
    title,
    isLoading,
    icon,
    onPress,
    chartSummary,
    backgroundColor,
    textColor,
    maxTitleLines = 2,
    children,
  } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { rowTextStyle } = useReadingDirection();
  const dayText = props.dayLabel ?? (isLoading ? ' ' : language.strings('no_data'));
  const textColorStyle = textColor && { color: textColor };
  return (
    <FadeWhileLoading isLoading={isLoading}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={
          chartSummary === undefined ? undefined : [title, dayText, chartSummary].filter(Boolean).join(', ')
        }
        onPress={onPress}
        style={[styles.card, { backgroundColor: backgroundColor ?? colorTheme.viewBackgroundColor1 }]}
      >
        <View style={styles.header}>
          <View style={styles.texts}>
            <Text
              numberOfLines={maxTitleLines}
              android_hyphenationFrequency="normal"
              style={[textTheme.textTitle1, styles.headerText, rowTextStyle, textColorStyle]}
            >
              {title}
            </Text>
            <Text
              numberOfLines={1}
              style={[textTheme.textTitle3, styles.headerText, rowTextStyle, textColorStyle]}
            >
              {dayText}
            </Text>
          </View>
          <Image source={icon} resizeMode="contain" style={styles.icon} />
        </View>
        {children}
      </Pressable>
    </FadeWhileLoading>
  );
}

interface CardNumberProps {
  value: string | number;
  unit: string;
  textColor?: string;
}

/** A long unit wraps to a second line instead of getting smaller than this. */
const MIN_UNIT_FONT_SIZE = 8;

export function CardNumber({ value, unit, textColor }: CardNumberProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const { rowTextStyle } = useReadingDirection();
  const textColorStyle = textColor && { color: textColor };
  const valueStyle = { ...textTheme.textTitle5, fontSize: valueFontSize };
  const fontSize = getNumberFontSize(value, valueStyle, 0.7 * contentWidth);
  const maxUnitWidth = contentWidth - getNumberWidth(value, { ...valueStyle, fontSize });
  const unitFontSize = Math.max(
    MIN_UNIT_FONT_SIZE,
    getTextFontSize(` ${unit}`, textTheme.textTitle1, maxUnitWidth),
  );
  return (
    <Text numberOfLines={2} style={[valueStyle, styles.value, { fontSize }, rowTextStyle, textColorStyle]}>
      {value}
      <Text style={[textTheme.textTitle1, { fontSize: unitFontSize }, textColorStyle]}>{` ${unit}`}</Text>
    </Text>
  );
}

interface ChartEndLabelsProps {
  left: string;
  right: string;
  textColor?: string;
}

/** Shows a label below each end of a card's chart. */
export function ChartEndLabels({ left, right, textColor }: ChartEndLabelsProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const labelStyle = [textTheme.textTitle25, textColor && { color: textColor }, styles.chartEnd];
  return (
    <View style={styles.chartEnds}>
      <Text numberOfLines={1} style={labelStyle}>
        {left}
      </Text>
      <Text numberOfLines={1} style={[labelStyle, styles.right]}>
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
  // Without a fixed line height, scripts with tall letters, such as Arabic, would need more space than the card has.
  headerText: { fontSize: headerFontSize, lineHeight: headerFontSize * 1.3, letterSpacing: 0.25 },
  icon: { width: 24, height: 24 },
  value: { lineHeight: valueFontSize * 1.2 },
  chartEnds: { flexDirection: 'row', justifyContent: 'space-between', gap: 4, marginTop: 3 },
  chartEnd: { flexShrink: 1 },
  right: { textAlign: 'right' },
});
