import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useUnits } from '../../app/context/useUnits';
import { _onNumberWithCommas } from '../../platform/texts';
import { LengthUnit } from '../../platform/units';
import { NO_VALUE } from '../../stats/Headline';
import type { HomeExerciseData } from '../homeState';
import { workoutDistance, workoutMinutes } from './cardValues';
import { guardedCard } from './guardedCard';
import { CardNumber, HomeCard } from './HomeCard';
import { useCardDay } from './useCardDay';

interface ExerciseCardProps {
  workout: HomeExerciseData | undefined;
  isWaiting: boolean;
  onPress: () => void;
}

export const ExerciseCard = guardedCard(function ExerciseCard({
  workout,
  isWaiting,
  onPress,
}: ExerciseCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  const isMetric = useUnits().lengthUnitType === LengthUnit.CM_KM;
  const distance = workoutDistance(workout, isMetric);
  const ink = textTheme.textTitle22.color;
  return (
    <HomeCard
      title={strings('execise')}
      isWaiting={isWaiting}
      day={useCardDay(workout?.start) ?? ''}
      titleLines={1}
      icon={imageTheme.homeCardRunIcon}
      onPress={onPress}
      background={colorTheme.accentColor}
      ink={ink}
    >
      <View>
        {distance !== undefined && (
          <CardNumber
            value={isWaiting ? NO_VALUE : distance}
            unit={strings(isMetric ? 'kilometre' : 'mi')}
            ink={ink}
          />
        )}
        <CardNumber
          value={isWaiting ? NO_VALUE : workoutMinutes(workout)}
          unit={strings('minutes')}
          ink={ink}
        />
        <CardNumber
          value={isWaiting ? NO_VALUE : _onNumberWithCommas(workout?.exerciseKcal ?? 0)}
          unit={strings('unit_kilocalorie')}
          ink={ink}
        />
      </View>
    </HomeCard>
  );
});
