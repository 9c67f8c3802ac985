import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { loadLevel, trainingLevels } from '../../stats/trainingLoad/trainingLoad';
import { trainLoadLevel } from './cardValues';
import { guardedCard } from './guardedCard';
import { ChartEnds, HomeCard } from './HomeCard';
import { cardWidth } from './measures';
import { PillStrip } from './PillStrip';
import { useCardDay } from './useCardDay';

interface TrainLoadCardProps {
  isWaiting: boolean;
  /** Of the last seven days. */
  load: number;
  /** When the newest workout began. */
  time: number | undefined;
  onPress: () => void;
}

export const TrainLoadCard = guardedCard(function TrainLoadCard({
  isWaiting,
  load,
  time,
  onPress,
}: TrainLoadCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const { strings } = language;
  const level = trainLoadLevel(load);
  const colors = [1, 2, 3, 4].map((mark) =>
    mark <= level ? colorTheme.dividerColor : colorTheme.tabCommonBackgroundColor,
  );
  return (
    <HomeCard
      title={strings('train_load').toUpperCase()}
      isWaiting={isWaiting}
      day={useCardDay(time)}
      titleLines={3}
      icon={imageTheme.iconTrainLoad}
      onPress={onPress}
      summary={level > 0 ? `${load} ${strings(trainingLevels[loadLevel(load)]?.short ?? 'train_Low')}` : ''}
    >
      <View>
        <PillStrip colors={colors} />
        <ChartEnds
          left={strings('insufficient').toUpperCase()}
          right={strings('over').toUpperCase()}
          labelWidth={0.35 * cardWidth}
        />
      </View>
    </HomeCard>
  );
});
