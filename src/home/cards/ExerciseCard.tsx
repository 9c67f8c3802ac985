/*
 * Shows the distance, duration and energy of one workout in the user's length unit. `HomeMainView`
 * passes the newest workout, or `undefined` for an account without one, and the helpers turn that
 * into zeros. While loading, the figures are replaced by a placeholder but their units remain, so
 * the layout stays stable.
 */
import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useUnits } from '../../app/context/useUnits';
import { _onNumberWithCommas } from '../../platform/texts';
import { LengthUnit } from '../../platform/units';
import { NO_VALUE } from '../../stats/Headline';
import type { HomeExerciseData } from '../homeState';
import { formatWorkoutDistance, getWorkoutMinutes } from './cardValues';
import { CardNumber, HomeCard } from './HomeCard';
import { useDayLabel } from './useDayLabel';
import { withErrorBoundary } from './withErrorBoundary';

interface ExerciseCardProps {
  workout: HomeExerciseData | undefined;
  isLoading: boolean;
  onPress: () => void;
}

export const ExerciseCard = withErrorBoundary(function ExerciseCard({
  workout,
  isLoading,
  onPress,
}: ExerciseCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  // The flag goes to both the formatter and the unit label below, so the number and its unit
  // cannot disagree.
  const isMetric = useUnits().lengthUnitType === LengthUnit.CM_KM;
  // An `undefined` distance removes its whole row, even while loading, and leaves just minutes and
  // energy on the card.
  const distance = formatWorkoutDistance(workout, isMetric);
  const textColor = textTheme.textTitle22.color;
  // The fallback for `dayLabel` keeps it from being `undefined`, for which `HomeCard` would show
  // its "No data" text once loading ends.
  return (
    <HomeCard
      title={strings('execise')}
      isLoading={isLoading}
      dayLabel={useDayLabel(workout?.start) ?? ''}
      maxTitleLines={1}
      icon={imageTheme.homeCardRunIcon}
      onPress={onPress}
      backgroundColor={colorTheme.accentColor}
      textColor={textColor}
    >
      <View>
        {distance !== undefined && (
          <CardNumber
            value={isLoading ? NO_VALUE : distance}
            unit={strings(isMetric ? 'kilometre' : 'mi')}
            textColor={textColor}
          />
        )}
        <CardNumber
          value={isLoading ? NO_VALUE : getWorkoutMinutes(workout)}
          unit={strings('minutes')}
          textColor={textColor}
        />
        <CardNumber
          value={isLoading ? NO_VALUE : _onNumberWithCommas(workout?.exerciseKcal ?? 0)}
          unit={strings('unit_kilocalorie')}
          textColor={textColor}
        />
      </View>
    </HomeCard>
  );
});
