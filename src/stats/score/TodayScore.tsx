/*
 * Shows four figures in a grid of two columns: a day's total and its three parts. The component
 * only lays out what it is given and calculates nothing. A missing score keeps the layout, with a
 * placeholder in each cell.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { NO_VALUE } from '../Headline';
import type { DayScore } from './summarizeScores';

/** Shows today's vitality score, and how much of it was earned at low, medium and high intensity. */
export function TodayScore({ score }: { score: DayScore | undefined }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme, imageTheme } = theme.theme;
  const { strings } = language;
  // A missing score gives four undefined values, which the cells replace with `NO_VALUE`. The `??`
  // there lets a real 0 through, so "no points yet" differs from "no score". The titles are also
  // the React keys, so their translations must differ from each other.
  const cells = [
    [strings('total'), score?.total],
    [strings('low_intensity'), score?.low],
    [strings('medium_intensity'), score?.medium],
    [strings('high_intensity'), score?.high],
  ] as const;
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
      <View style={styles.head}>
        <View style={styles.title}>
          <Text style={[textTheme.textTitle1, leftAligned]}>{strings('vitality_gained').toUpperCase()}</Text>
          <Text style={[textTheme.textTitle1, leftAligned]}>{strings('vitality_today').toUpperCase()}</Text>
        </View>
        <Image source={imageTheme.iconVitalityScore} style={styles.icon} />
      </View>
      <View style={styles.cells}>
        {cells.map(([title, value]) => (
          <View key={title} accessible style={styles.cell}>
            <Text style={textTheme.textTitle8}>{value ?? NO_VALUE}</Text>
            <Text style={[textTheme.textTitle3, leftAligned]}>{title.toUpperCase()}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * Cells of 50% wrap into two rows of two. The space between the columns is padding inside the
 * cells, as a column gap would take the sum beyond 100% and leave one cell per row.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 16 },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1 },
  icon: { width: 24, height: 24 },
  cells: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 },
  cell: { width: '50%', paddingRight: 8 },
});
