/*
 * Turns sleep blocks into rows of coloured boxes that read from left to right as the course of the
 * night. `SleepTimeline` filters the blocks and places them below a legend, and `SleepBlockView`
 * draws one block with the times of falling asleep and waking. Those times are minutes, which
 * `formatMinuteOfDayForUser` converts to text. The heights are constants, two of them exported, so
 * the position of a block follows from its index alone.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { padTwoDigits } from '../../platform/dates/calendar';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { formatClockTime } from '../chart/chartLabels';
import { LegendItem } from '../chart/LegendItem';
import type { SleepBlock } from '../sleepBlocks';
import { sleepStages } from './sleepStages';

/**
 * Block number i, counted from 0, starts at `timelineTop` + i * 190, since the blocks follow each
 * other without a gap.
 */
export const blockHeight = 190;
/** Space above the timeline for the legend and the name of the period. */
export const timelineTop = 88;

const stripWidth = 0.8 * WINDOW_WIDTH;
const rowHeight = 35;
/**
 * Drawn if no block has stages, which keeps the space of one block and gives the "no data" text a
 * place.
 */
const emptyBlock: SleepBlock = { total: { totalStartTime: 0, totalEndTime: 0, totalLength: 0 }, data: [] };

/**
 * An empty list means something else than undefined: the data has loaded, but there was no sleep.
 */
interface SleepTimelineProps {
  /** Undefined until the data has loaded. */
  sleepBlocks: readonly SleepBlock[] | undefined;
}

/** Shows each part of the night as a sequence of sleep stages. The lighter the sleep, the higher the stage. */
export function SleepTimeline({ sleepBlocks }: SleepTimelineProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  // Blocks without stages would be blank strips. The start time of the remaining ones is their
  // React key, so it must differ between them.
  const nonEmptyBlocks = (sleepBlocks ?? []).filter(({ data }) => data.length > 0);
  return (
    <View style={styles.card}>
      <View style={styles.legend}>
        {sleepStages.map(({ nameKey, colorKey }) => (
          <LegendItem key={nameKey} color={colorTheme[colorKey]} text={language.strings(nameKey)} />
        ))}
      </View>
      {(nonEmptyBlocks.length > 0 ? nonEmptyBlocks : [emptyBlock]).map((block) => (
        <SleepBlockView key={block.total.totalStartTime} block={block} isLoaded={sleepBlocks !== undefined} />
      ))}
    </View>
  );
}

/**
 * Draws the stages as siblings in a row, so each begins where the previous one ends and no start
 * times are needed. The top margin moves a stage to its row: type 2 gets (4 - 2) * 35 = 70 and so
 * stands in the third row. A type that `sleepStages` doesn't contain gets the colour
 * `soberSleepViewColor`.
 */
function SleepBlockView({ block: { total, data }, isLoaded }: { block: SleepBlock; isLoaded: boolean }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // Widths are fractions of `totalLength`, so the stages fill the strip exactly if their lengths
  // add up to it.
  const { totalStartTime, totalEndTime, totalLength } = total;
  return (
    <View accessible style={styles.block}>
      <View style={[styles.strip, { borderColor: colorTheme.flatListItemDividerColor }]}>
        {isLoaded && data.length === 0 && (
          <Text style={[textTheme.textTitle3, styles.noData]}>{strings('no_data')}</Text>
        )}
        {data.map(({ type, timeLength }, index) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: the stages of a night never change
            key={index}
            style={{
              width: totalLength > 0 ? (timeLength * stripWidth) / totalLength : 0,
              height: rowHeight,
              marginTop: (4 - type) * rowHeight,
              backgroundColor: colorTheme[sleepStages[type - 1]?.colorKey ?? 'soberSleepViewColor'],
            }}
          />
        ))}
      </View>
      <View style={styles.ends}>
        <Text
          style={textTheme.textTitle25}
        >{`${formatMinuteOfDayForUser(totalStartTime)} ${strings('fall_asleep')}`}</Text>
        <Text
          style={textTheme.textTitle25}
        >{`${formatMinuteOfDayForUser(totalEndTime)} ${strings('wake')}`}</Text>
      </View>
    </View>
  );
}

function formatMinuteOfDayForUser(minutes: number): string {
  // 315 minutes give hour 5 and minute 15; padding the minutes keeps 5 past the hour from ending
  // in a single digit.
  const hour = DateTimeChangeTool._onDealTimeDisplayText(Math.floor(minutes / 60));
  return formatClockTime(`${hour}:${padTwoDigits(minutes % 60)}`);
}

/**
 * The legend's height of 26 is part of `timelineTop`: 62 of padding and 26 of legend make 88.
 */
const styles = StyleSheet.create({
  card: { alignItems: 'center', paddingTop: timelineTop - 26 },
  legend: { height: 26, width: stripWidth, flexDirection: 'row', justifyContent: 'space-between' },
  block: { height: blockHeight, width: stripWidth },
  strip: { height: 4 * rowHeight, flexDirection: 'row' },
  noData: { flex: 1, alignSelf: 'center', textAlign: 'center' },
  ends: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 8 },
});
