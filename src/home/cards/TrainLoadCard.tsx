import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { HomeExerciseData } from '../homeState';
import { trainLoadLevel } from './cardValues';
import { ChartEnds, HomeCard } from './HomeCard';
import { cardWidth } from './measures';
import { PillStrip } from './PillStrip';

interface TrainLoadCardProps {
  workout: HomeExerciseData | undefined;
  onPress: () => void;
}

export function TrainLoadCard({ workout, onPress }: TrainLoadCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const { strings } = language;
  const level = trainLoadLevel(workout?.trainLoadValue);
  const colors = [1, 2, 3, 4].map((mark) =>
    mark <= level ? colorTheme.dividerColor : colorTheme.tabCommonBackgroundColor,
  );
  return (
    <HomeCard
      title={strings('train_load').toUpperCase()}
      day={workout?.exerciseTimeDate}
      icon={imageTheme.iconTrainLoad}
      onPress={onPress}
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
}
