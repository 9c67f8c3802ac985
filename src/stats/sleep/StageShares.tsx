/*
 * Draws the proportions of the sleep stages as a pie, and next to it a line with colour, time and
 * name for each stage. The entries of `sleepStages` name the fields of `total` and of the colour
 * theme to read, so a stage is described in one place. If there is nothing to draw as a pie, an
 * image of the same size appears.
 */
import { useMemo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Chart } from '../../app/widgets/chart/Chart';
import { Text } from '../../app/widgets/Text';
import { width } from '../../platform/windowSize';
import { Dot } from '../chart/Legend';
import type { SleepTotal } from '../functionStatistics';
import { isChinese } from '../period/periods';
import { stagePie } from './sleepChart';
import { percentage, sleepStages } from './sleepStages';
import { stageTime } from './sleepTexts';

const pieSize = 0.26 * width;

/** How the sleep is made up of its four stages. */
export function StageShares({ total }: { total: SleepTotal | undefined }) {
  const { theme, language } = useDynamicsContext();
  const look = theme.theme;
  const { colorTheme, textTheme, imageTheme } = look;
  // One percentage above 0 is enough for the pie. A missing `total` also leads to the image.
  const hasShares = total && sleepStages.some(({ ratio }) => percentage(total[ratio]) > 0);
  // Keeps the same option object between renders as long as `total` and the theme stay the same.
  const pie = useMemo(() => (total ? stagePie(total, look) : undefined), [total, look]);
  // `total` may be missing here too; `stageTime` then receives undefined and the four names remain
  // visible.
  return (
    <View style={styles.row}>
      {hasShares ? (
        <Chart option={pie} width={pieSize} height={pieSize} />
      ) : (
        <Image source={imageTheme.homeSleepEmptyIcon} style={styles.empty} />
      )}
      <View style={styles.stages}>
        {sleepStages.map(({ name, color, time }) => (
          <View key={name} accessible style={styles.stage}>
            <Dot color={colorTheme[color]} />
            <Text style={textTheme.textTitle15}>{stageTime(total?.[time], isChinese(language))}</Text>
            <Text style={[textTheme.textTitle3, styles.name]}>{language.strings(name)}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The name takes the rest of its line and is aligned right, so the names end at the same edge
 * whatever the length of the times.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 20, padding: 20 },
  empty: { width: pieSize, height: pieSize },
  stages: { flex: 1, gap: 10 },
  // A name that finds no room beside the time stands below it.
  stage: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  name: { flexGrow: 1, textAlign: 'right' },
});
