/*
 * Shows the training load of seven days as a headline, a chart, two tiles and a scale.
 * TrainingLoadScreen supplies the state, and the level, the chart option and the texts are all
 * derived from its summary on each render. While there is no summary, placeholders take the place
 * of the values, and the scale hides its marker.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { leftAligned } from '../../app/theme/digits';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { CalendarButton } from '../calendar/CalendarButton';
import { FadeWhileLoading } from '../FadeWhileLoading';
import { Headline, NO_VALUE } from '../Headline';
import { DataSourceCard } from '../sevenDays/DataSourceCard';
import { SevenDayChart } from '../sevenDays/SevenDayChart';
import type { SevenDayParams } from '../sevenDays/SevenDayModel';
import { createTrainingLoadChart } from './createTrainingLoadChart';
import { LoadScale } from './LoadScale';
import { TrainingLoadScreen } from './TrainingLoadScreen';
import { getLoadLevelIndex, trainingLoadLevels } from './trainingLoadLevels';

export function TrainingLoadScreenView({ navigation, screenProps }: ScreenComponentProps<SevenDayParams>) {
  const [, state] = useScreenModel(() => new TrainingLoadScreen(navigation));
  const { strings } = screenProps.language;
  const theme = screenProps.theme.theme;
  const { textTheme, colorTheme } = theme;
  const { summary, isLoading, lastDay } = state;
  // The check is for the summary, not for its total, so a total of 0 still gets the lowest level.
  const level = summary && trainingLoadLevels[getLoadLevelIndex(summary.total)];
  // Only a missing summary leads to the placeholder; `||` would also replace a total of 0.
  const total = summary?.total ?? NO_VALUE;
  // Keeps the same option object until the summary or the theme changes, so other renders don't
  // hand the chart a new one.
  const option = useMemo(() => summary && createTrainingLoadChart(summary.entries, theme), [summary, theme]);
  const tiles = [
    [strings('train_load'), total],
    [strings('level'), level ? strings(level.shortNameKey) : NO_VALUE],
  ] as const;
  // The chart counts as empty only if a summary was loaded and has no entries. Without a summary,
  // the comparison is with undefined and yields false.
  return (
    <Page>
      <FadeWhileLoading isLoading={isLoading}>
        <Headline values={[[total, level ? strings(level.longNameKey) : '']]} />
      </FadeWhileLoading>
      <SevenDayChart
        lastDay={lastDay}
        option={option}
        isEmpty={summary?.entries.length === 0}
        accessibilityLabel={`${strings('train_load')}: ${total}`}
        isLoading={isLoading}
      />
      <FadeWhileLoading isLoading={isLoading} style={styles.values}>
        <View style={styles.tiles}>
          {tiles.map(([title, value]) => (
            <View
              key={title}
              accessible
              style={[styles.tile, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
            >
              <Text style={[textTheme.textTitle1, leftAligned]}>{title.toUpperCase()}</Text>
              <Text
                numberOfLines={1}
                style={[
                  textTheme.textTitle8,
                  leftAligned,
                  { fontSize: getTextFontSize(String(value), textTheme.textTitle8, TILE_CONTENT_WIDTH) },
                ]}
              >
                {value}
              </Text>
            </View>
          ))}
        </View>
        <LoadScale load={summary?.total} />
      </FadeWhileLoading>
      <DataSourceCard pid={navigation.getParam('pid')} mac={navigation.getParam('connectedMac')} />
    </Page>
  );
}

// The title and the calendar button belong to the navigation's header, so they are set here
// instead of in the page.
TrainingLoadScreenView.navigationOptions = (props: ScreenComponentProps<SevenDayParams>): ScreenOptions => ({
  title: props.screenProps.language.strings('train_load'),
  right: <CalendarButton navigation={props.navigation} />,
});

const MARGIN = 20;
const TILE_PADDING = 16;
/**
 * Two tiles share the width left by both outer margins and the gap between them, and each loses
 * its padding on both sides. A window width of 400 gives (400 - 60) / 2 - 32 = 138. The font size
 * of the values is fitted to this width, so it has to change along with the tile styles.
 */
const TILE_CONTENT_WIDTH = (WINDOW_WIDTH - 3 * MARGIN) / 2 - 2 * TILE_PADDING;

const styles = StyleSheet.create({
  values: { gap: 16 },
  tiles: { flexDirection: 'row', marginHorizontal: MARGIN, gap: MARGIN },
  tile: { flex: 1, height: 111, padding: TILE_PADDING, borderRadius: 20, justifyContent: 'space-between' },
});
