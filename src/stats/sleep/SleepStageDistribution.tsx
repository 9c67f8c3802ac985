/*
 * Shows a pie of the sleep stages beside a list of their durations. Both parts read the same
 * `total`, using the keys that `sleepStages` holds for each stage. Without a total, or if no stage
 * has a share, an image replaces the pie while the list stays.
 */
import { useMemo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Chart } from '../../app/widgets/chart/Chart';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { ColorDot } from '../chart/LegendItem';
import type { SleepTotal } from '../healthStatisticsTypes';
import { createStagePie } from './sleepCharts';
import { parsePercentage, sleepStages } from './sleepStages';
import { formatStageDuration } from './sleepTexts';

/**
 * The pie and the image that replaces it share this size, so the list doesn't move when one gives
 * way to the other.
 */
const pieSize = 0.26 * WINDOW_WIDTH;

/** Shows the share and the duration of the four sleep stages. */
export function SleepStageDistribution({ total }: { total: SleepTotal | undefined }) {
  const { theme, language } = useDynamicsContext();
  const currentTheme = theme.theme;
  const { colorTheme, textTheme, imageTheme } = currentTheme;
  // A total can exist although its percentages are all 0. The pie would then have nothing to draw.
  const hasPercentages = total && sleepStages.some(({ ratioKey }) => parsePercentage(total[ratioKey]) > 0);
  // Hooks must run on each render, so the option is created before the choice between pie and
  // image. It is reused until `total` or the theme is a different object.
  const pieOption = useMemo(
    () => (total ? createStagePie(total, currentTheme) : undefined),
    [total, currentTheme],
  );
  // `accessible` makes a screen reader treat a stage's duration and name as one element.
  return (
    <View style={styles.row}>
      {hasPercentages ? (
        <Chart option={pieOption} width={pieSize} height={pieSize} />
      ) : (
        <Image source={imageTheme.homeSleepEmptyIcon} style={styles.empty} />
      )}
      <View style={styles.stages}>
        {sleepStages.map(({ nameKey, colorKey, timeKey }) => (
          <View key={nameKey} accessible style={styles.stage}>
            <ColorDot color={colorTheme[colorKey]} />
            <Text style={textTheme.textTitle15}>
              {formatStageDuration(total?.[timeKey], language.languageId)}
            </Text>
            <Text style={[textTheme.textTitle3, styles.name]}>{language.strings(nameKey)}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 20, padding: 20 },
  empty: { width: pieSize, height: pieSize },
  stages: { flex: 1, gap: 10 },
  // If a name doesn't fit next to the duration, it wraps to the next line.
  stage: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  name: { flexGrow: 1, textAlign: 'right' },
});
