/*
 * Draws one night's sleep as a horizontal bar of coloured segments inside a HomeCard. The night
 * prop decides whether there is a chart at all and supplies the labels at its two ends, while
 * stages supplies the segments, drawn from left to right in array order. Without a night the card
 * keeps its title, icon and press handler but has no content.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { ColorTheme } from '../../app/theme/colorTheme';
import type { SleepStage, SleepStageType } from '../../stats/healthStatisticsTypes';
import type { HomeSleepData } from '../homeState';
import { chartHeight } from './cardSizes';
import { ChartEndLabels, HomeCard } from './HomeCard';
import { useDayLabel } from './useDayLabel';
import { withErrorBoundary } from './withErrorBoundary';

interface SleepCardProps {
  isLoading: boolean;
  night: HomeSleepData;
  stages: readonly SleepStage[];
  onPress: () => void;
}

export const SleepCard = withErrorBoundary(function SleepCard({
  isLoading,
  night,
  stages,
  onPress,
}: SleepCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  // Shared by the card and the labels under the chart, so that both stay readable on this card's
  // own background colour.
  const textColor = colorTheme.homeSleepTextColor;
  return (
    <HomeCard
      title={language.strings('sleep')}
      isLoading={isLoading}
      dayLabel={useDayLabel(night.middleOfNight)}
      icon={imageTheme.homeCardSleepIcon}
      onPress={onPress}
      backgroundColor={colorTheme.viewBackgroundColor5}
      textColor={textColor}
    >
      {night.middleOfNight !== undefined ? (
        <View>
          <View style={styles.chart}>
            {stages.map(({ stageDuration, stageSleepType }, index) => (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: start times repeat when the clocks go back
                key={index}
                style={[
                  styles.stage,
                  { flexGrow: stageDuration, backgroundColor: getStageColor(stageSleepType, colorTheme) },
                ]}
              />
            ))}
          </View>
          <ChartEndLabels
            left={night.fallSleepTime ?? ''}
            right={night.awakeTime ?? ''}
            textColor={textColor}
          />
        </View>
      ) : null}
    </HomeCard>
  );
});

/**
 * Types 1, 2 and 3 have their own colours. Any other value gets the sober colour, so a new stage
 * type would be drawn as time awake without an error.
 */
function getStageColor(stageType: SleepStageType, colors: ColorTheme): string {
  if (stageType === 1) return colors.homeDeepSleepColor;
  if (stageType === 2) return colors.homeShallowSleepColor;
  return stageType === 3 ? colors.homeRemSleepColor : colors.homeSoberSleepColor;
}

/**
 * A zero basis makes flexGrow alone set the widths: stages lasting 30, 60 and 90 take a sixth, a
 * third and half of the bar.
 */
const styles = StyleSheet.create({
  chart: { height: chartHeight, flexDirection: 'row' },
  stage: { flexBasis: 0, borderRadius: 5 },
});
