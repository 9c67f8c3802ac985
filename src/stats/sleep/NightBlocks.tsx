/*
 * Draws nights as horizontal strips in which a stage's width stands for its duration and its row
 * for its type. `NightBlocks` draws the legend, drops nights without stages and hands the others
 * to `Night`. If none is left, a single empty night takes their place, so the card keeps its
 * height. `sleepStages` provides the colours for both the legend and the strips, which therefore
 * match.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { padTwoDigits } from '../../platform/dates/calendar';
import { width } from '../../platform/windowSize';
import { Legend } from '../chart/Legend';
import { timeLabel } from '../chart/labels';
import type { NightBlock } from '../nightBlocks';
import { sleepStages } from './sleepStages';

/**
 * The four rows of a strip take 4 * 35 = 140 of this height, which leaves 50 for the margin and
 * the times below.
 */
export const blockHeight = 190;
/** The navigator and the names of the stages stand above the nights. */
export const nightsTop = 88;

const stripWidth = 0.8 * width;
const rowHeight = 35;
/**
 * Its empty `data` makes `Night` draw no stages, just the strip's space and the line of times.
 */
const emptyNight: NightBlock = { total: { totalStartTime: 0, totalEndTime: 0, totalLength: 0 }, data: [] };

interface NightBlocksProps {
  /** Missing until the cloud has told. */
  nights: readonly NightBlock[] | undefined;
}

/** Each night as a strip of its stages, the lighter the higher. */
export function NightBlocks({ nights }: NightBlocksProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  // A missing list and an empty one look the same from here on. `isKnown` keeps them apart, so
  // that "no data" doesn't appear before the answer is there.
  const slept = (nights ?? []).filter(({ data }) => data.length > 0);
  return (
    <View style={styles.card}>
      <View style={styles.legend}>
        {sleepStages.map(({ name, color }) => (
          <Legend key={name} color={colorTheme[color]} text={language.strings(name)} />
        ))}
      </View>
      {(slept.length > 0 ? slept : [emptyNight]).map((night) => (
        <Night key={night.total.totalStartTime} night={night} isKnown={nights !== undefined} />
      ))}
    </View>
  );
}

function Night({ night: { total, data }, isKnown }: { night: NightBlock; isKnown: boolean }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // A stage of 100 in a total of 365 gets 27% of the strip's width; the check for a total of 0
  // avoids a division by zero. Type 4 has no top margin and type 1 has three rows of it. Types
  // count from 1, so the order of `sleepStages` must follow them.
  const { totalStartTime, totalEndTime, totalLength } = total;
  return (
    <View accessible style={styles.night}>
      <View style={[styles.strip, { borderColor: colorTheme.flatListItemDividerColor }]}>
        {isKnown && data.length === 0 && (
          <Text style={[textTheme.textTitle3, styles.noData]}>{strings('no_data')}</Text>
        )}
        {data.map(({ type, timeLength }, index) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a night never changes
            key={index}
            style={{
              width: totalLength > 0 ? (timeLength * stripWidth) / totalLength : 0,
              height: rowHeight,
              marginTop: (4 - type) * rowHeight,
              backgroundColor: colorTheme[sleepStages[type - 1]?.color ?? 'soberSleepViewColor'],
            }}
          />
        ))}
      </View>
      <View style={styles.ends}>
        <Text style={textTheme.textTitle25}>{`${timeOfDay(totalStartTime)} ${strings('fall_asleep')}`}</Text>
        <Text style={textTheme.textTitle25}>{`${timeOfDay(totalEndTime)} ${strings('wake')}`}</Text>
      </View>
    </View>
  );
}

function timeOfDay(minutes: number): string {
  // 1390 minutes are split into hour 23 and minute 10. The hour is converted for display before
  // the two are joined.
  const hour = DateTimeChangeTool._onDealTimeDisplayText(Math.floor(minutes / 60));
  return timeLabel(`${hour}:${padTwoDigits(minutes % 60)}`);
}

/**
 * The padding leaves out the legend's 26, so that the first night starts exactly at `nightsTop`.
 */
const styles = StyleSheet.create({
  card: { alignItems: 'center', paddingTop: nightsTop - 26 },
  legend: { height: 26, width: stripWidth, flexDirection: 'row', justifyContent: 'space-between' },
  night: { height: blockHeight, width: stripWidth },
  strip: { height: 4 * rowHeight, flexDirection: 'row' },
  noData: { flex: 1, alignSelf: 'center', textAlign: 'center' },
  ends: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 8 },
});
