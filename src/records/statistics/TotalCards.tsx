/*
 * Turns the totals of a period into square cards. totalCards picks the cards and their figures as
 * plain data; TotalCards then draws them, translates the titles and units, and adds the colours.
 * The measures at the end come from the window's width once, when the module loads, and serve both
 * the layout and the size of the digits.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Text } from '../../app/widgets/Text';
import { translateIfKey } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { convertSpeed, getSpeedUnitLabel } from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import { width } from '../../platform/windowSize';
import type { ExerciseFigures } from './exerciseFigures';

interface Figure {
  /**
   * Missing where calories and steps share a card; there the unit alone tells the two apart.
   */
  title?: TranslationKey;
  value: string | number;
  /** The key of a text, or a text. */
  unit?: string;
}

interface TotalCard {
  /**
   * Serves as the React key of the card and picks its colours, so a kind may occur only once in
   * the list.
   */
  kind: 'duration' | 'energy' | 'heart rate' | 'count' | 'speed';
  /** Two share the place of one. */
  figures: readonly Figure[];
}

/**
 * Zero counts as missing, as undefined does, so neither gets a figure of its own.
 */
const amount = (value: number | undefined) => (value ? _onNumberWithCommas(value) : undefined);

/** A card for each total that there is. */
export function totalCards(total: ExerciseFigures['total']): TotalCard[] {
  const { totalDuration, totalCalories, totalSteps, totalAvgHeartRate, totalCount, totalAvgSpeed } = total;
  const [calories, steps] = [amount(totalCalories), amount(totalSteps)];
  // The amounts are texts or undefined by now, so a zero on either side leaves the other alone on
  // its card, with its title.
  const isShared = calories !== undefined && steps !== undefined;
  // Holds none, one or two figures. Calories of 320 with 0 steps give one figure; with 4,000 steps
  // they give two, calories first.
  const energy: Figure[] = [
    ...(calories ? [{ title: 'unit_kilocalorie', value: calories, unit: 'unit_kilocalorie' } as const] : []),
    ...(steps ? [{ title: 'step', value: steps, unit: 'unit_step' } as const] : []),
  ];
  // The order here is the order on the screen. A total of zero or an empty text drops its card,
  // except for totalCount: its test is for undefined, so a count of 0 still shows.
  const cards: (TotalCard | false | undefined)[] = [
    Boolean(totalDuration) && {
      kind: 'duration',
      figures: [{ title: 'target_duration', value: totalDuration ?? '' }],
    },
    energy.length > 0 && {
      kind: 'energy',
      figures: isShared ? energy.map(({ value, unit }) => ({ value, unit })) : energy,
    },
    Boolean(totalAvgHeartRate) && {
      kind: 'heart rate',
      figures: [{ title: 'heart_rate', value: totalAvgHeartRate ?? 0, unit: 'times_min' }],
    },
    totalCount !== undefined && {
      kind: 'count',
      figures: [{ title: 'excercise_times', value: _onNumberWithCommas(totalCount), unit: 'frequency' }],
    },
    Boolean(totalAvgSpeed) && {
      kind: 'speed',
      figures: [
        { title: 'average_pace', value: convertSpeed(totalAvgSpeed ?? 0), unit: getSpeedUnitLabel() },
      ],
    },
  ];
  // Takes out what the failed conditions left behind, so the cards that remain move up without
  // gaps.
  return cards.filter((card): card is TotalCard => Boolean(card));
}

/** What the period comes to, two cards to a line. */
export function TotalCards({ total }: Pick<ExerciseFigures, 'total'>) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // The later spread wins, so the font size of styles.value replaces that of the theme.
  // getTextFontSize gets this same style to work out the size for each value.
  const valueStyle = { ...textTheme.textTitle8, ...styles.value };
  // Kinds without an entry here fall back to viewBackgroundColor1 and keep the text colour of the
  // theme.
  const looks: Partial<Record<TotalCard['kind'], { backgroundColor: string; color: string }>> = {
    duration: { backgroundColor: colorTheme.accentColor, color: '#FFFFFF' },
    speed: {
      backgroundColor: colorTheme.sportStaticPaceBgColor,
      color: colorTheme.sportStaticPaceTvColor,
    },
  };
  return (
    <View style={styles.cards}>
      {totalCards(total).map(({ kind, figures }) => {
        const { backgroundColor = colorTheme.viewBackgroundColor1, color } = looks[kind] ?? {};
        const inColor = color ? { color } : undefined;
        // Within a card the unit is the key of a figure. Duration has no unit and uses the kind
        // instead; calories and steps have different units, so their keys don't clash.
        return (
          <View key={kind} style={styles.card}>
            {figures.map(({ title, value, unit }) => (
              <View key={unit ?? kind} accessible style={[styles.figure, { backgroundColor }]}>
                {title && <Text style={[textTheme.textTitle1, styles.words, inColor]}>{strings(title)}</Text>}
                <Text
                  numberOfLines={1}
                  style={[
                    valueStyle,
                    { fontSize: getTextFontSize(String(value), valueStyle, room) },
                    inColor,
                  ]}
                >
                  {value}
                </Text>
                {unit && (
                  <Text style={[textTheme.textTitle1, styles.words, inColor]}>{translateIfKey(unit)}</Text>
                )}
              </View>
            ))}
          </View>
        );
      })}
    </View>
  );
}

/**
 * The 60 are the margin of 20 on both sides and the gap of 20 between two cards. A window 390 wide
 * gives cards of 165. Change this together with the margin and gap of styles.cards, or two cards
 * may no longer fit on a line.
 */
const size = (width - 60) / 2;
/**
 * Needed by the style of a figure and by the room for its value: a card of 165 leaves 133 between
 * the paddings, which makes the room about 153.
 */
const padding = 16;
/** Digits with their signs are narrower than the letters that texts are measured by. */
const room = 1.15 * (size - 2 * padding);

/**
 * Figures have flex 1, so a single one fills its card, and two split the height that the gap of 12
 * leaves. The value starts at 7% of the window's width, about 27 for 390, and at most 32.
 */
const styles = StyleSheet.create({
  value: { fontSize: Math.min(32, width * 0.07) },
  // Scripts with tall letters, such as Arabic, would else leave no room for the value.
  words: { ...leftAligned, lineHeight: 15 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 20, margin: 20 },
  card: { width: size, height: size, gap: 12 },
  figure: {
    flex: 1,
    paddingHorizontal: padding,
    paddingVertical: 8,
    borderRadius: 20,
    justifyContent: 'space-around',
  },
});
