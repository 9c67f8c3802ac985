import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { ColorTheme } from '../../app/theme/colorTheme';
import type { SleepStage, SleepStageType } from '../../stats/functionStatistics';
import type { HomeSleepData } from '../homeState';
import { guardedCard } from './guardedCard';
import { ChartEnds, HomeCard } from './HomeCard';
import { chartHeight } from './measures';
import { useCardDay } from './useCardDay';

interface SleepCardProps {
  isWaiting: boolean;
  night: HomeSleepData;
  stages: readonly SleepStage[];
  onPress: () => void;
}

export const SleepCard = guardedCard(function SleepCard({
  isWaiting,
  night,
  stages,
  onPress,
}: SleepCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const ink = colorTheme.homeSleepTextColor;
  return (
    <HomeCard
      title={language.strings('sleep')}
      isWaiting={isWaiting}
      day={useCardDay(night.day)}
      icon={imageTheme.homeCardSleepIcon}
      onPress={onPress}
      background={colorTheme.viewBackgroundColor5}
      ink={ink}
    >
      {night.day !== undefined ? (
        <View>
          <View style={styles.chart}>
            {stages.map(({ stageStartTime, stageDuration, stageSleepType }) => (
              <View
                key={stageStartTime}
                style={[
                  styles.stage,
                  { flexGrow: stageDuration, backgroundColor: stageColor(stageSleepType, colorTheme) },
                ]}
              />
            ))}
          </View>
          <ChartEnds left={night.fallSleepTime ?? ''} right={night.awakeTime ?? ''} ink={ink} />
        </View>
      ) : null}
    </HomeCard>
  );
});

function stageColor(stage: SleepStageType, colors: ColorTheme): string {
  if (stage === 1) return colors.homeDeepSleepColor;
  if (stage === 2) return colors.homeShallowSleepColor;
  return stage === 3 ? colors.homeRemSleepColor : colors.homeSoberSleepColor;
}

const styles = StyleSheet.create({
  chart: { height: chartHeight, flexDirection: 'row' },
  stage: { flexBasis: 0, borderRadius: 5 },
});
