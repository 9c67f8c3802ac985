/*
 * Shows the weekly training load as four pills, with the load and the name of its level as a
 * summary. The pill count and the level name both derive from getLoadLevelIndex, so they agree. A
 * load of 0 or less highlights no pill and leaves the summary empty.
 */
import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { getLoadLevelIndex, trainingLoadLevels } from '../../stats/trainingLoad/trainingLoadLevels';
import { getFilledPillCount } from './cardValues';
import { ChartEndLabels, HomeCard } from './HomeCard';
import { PillStrip } from './PillStrip';
import { useDayLabel } from './useDayLabel';
import { withErrorBoundary } from './withErrorBoundary';

interface TrainLoadCardProps {
  isLoading: boolean;
  /** Training load of the last seven days. */
  trainingLoad: number;
  /** Start of the latest workout. */
  latestWorkoutStart: number | undefined;
  onPress: () => void;
}

export const TrainLoadCard = withErrorBoundary(function TrainLoadCard({
  isLoading,
  trainingLoad,
  latestWorkoutStart,
  onPress,
}: TrainLoadCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const { strings } = language;
  // Ranges from 0 to 4: a load of 149 gives 1, 150 gives 2, 300 gives 3 and 800 gives 4.
  const filledPillCount = getFilledPillCount(trainingLoad);
  // Pills are numbered from 1 to match the count. With a load of 320 the count is 3, so pills 1 to
  // 3 get dividerColor and pill 4 gets the common background.
  const colors = [1, 2, 3, 4].map((pillNumber) =>
    pillNumber <= filledPillCount ? colorTheme.dividerColor : colorTheme.tabCommonBackgroundColor,
  );
  return (
    <HomeCard
      title={strings('train_load').toUpperCase()}
      isLoading={isLoading}
      dayLabel={useDayLabel(latestWorkoutStart)}
      maxTitleLines={3}
      icon={imageTheme.iconTrainLoad}
      onPress={onPress}
      chartSummary={
        filledPillCount > 0
          ? `${trainingLoad} ${strings(trainingLoadLevels[getLoadLevelIndex(trainingLoad)]?.shortNameKey ?? 'train_Low')}`
          : ''
      }
    >
      <View>
        <PillStrip colors={colors} />
        <ChartEndLabels left={strings('insufficient').toUpperCase()} right={strings('over').toUpperCase()} />
      </View>
    </HomeCard>
  );
});
