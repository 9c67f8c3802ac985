import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { leftAligned } from '../../app/theme/digits';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { CalendarButton } from '../calendar/CalendarButton';
import { Faint } from '../Faint';
import { Headline, NO_VALUE } from '../Headline';
import { DataSource } from '../sevenDays/DataSource';
import { SevenDayChart } from '../sevenDays/SevenDayChart';
import type { SevenDayParams } from '../sevenDays/SevenDayModel';
import { LoadScale } from './LoadScale';
import { TrainingLoadScreen } from './TrainingLoadScreen';
import { loadLevel, trainingLevels } from './trainingLoad';
import { trainingLoadChart } from './trainingLoadChart';

export function TrainingLoadScreenView({ navigation, screenProps }: ScreenInput<SevenDayParams>) {
  const [, state] = useScreenModel(() => new TrainingLoadScreen(navigation));
  const { strings } = screenProps.language;
  const look = screenProps.theme.theme;
  const { textTheme, colorTheme } = look;
  const { figures, isWaiting, lastDay } = state;
  const level = figures?.entries.length ? trainingLevels[loadLevel(figures.total)] : undefined;
  const total = figures?.total ?? NO_VALUE;
  const option = useMemo(() => figures && trainingLoadChart(figures.entries, look), [figures, look]);
  const tiles = [
    [strings('train_load'), total],
    [strings('level'), level ? strings(level.short) : NO_VALUE],
  ] as const;
  return (
    <Page>
      <Faint isWaiting={isWaiting}>
        <Headline parts={[[total, level ? strings(level.long) : '']]} />
      </Faint>
      <SevenDayChart
        lastDay={lastDay}
        option={option}
        isEmpty={figures?.entries.length === 0}
        summary={`${strings('train_load')}: ${total}`}
        isWaiting={isWaiting}
      />
      <Faint isWaiting={isWaiting} style={styles.figures}>
        <View style={styles.tiles}>
          {tiles.map(([title, value]) => (
            <View
              key={title}
              accessible
              style={[styles.tile, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
            >
              <Text style={[textTheme.textTitle1, leftAligned]}>{title.toUpperCase()}</Text>
              <Text numberOfLines={1} style={[textTheme.textTitle8, leftAligned]}>
                {value}
              </Text>
            </View>
          ))}
        </View>
        <LoadScale load={level && figures?.total} />
      </Faint>
      <DataSource pid={navigation.getParam('pid')} mac={navigation.getParam('connectedMac')} />
    </Page>
  );
}

TrainingLoadScreenView.navigationOptions = (input: ScreenInput<SevenDayParams>): ScreenOptions => ({
  title: input.screenProps.language.strings('train_load'),
  right: <CalendarButton navigation={input.navigation} />,
});

const styles = StyleSheet.create({
  figures: { gap: 16 },
  tiles: { flexDirection: 'row', marginHorizontal: 20, gap: 20 },
  tile: { flex: 1, height: 111, padding: 16, borderRadius: 20, justifyContent: 'space-between' },
});
