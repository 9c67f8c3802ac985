/*
 * Renders two ValuePills in a column, stress on top and blood oxygen below. The readings arrive as
 * separate values with separate loading flags, so each pill fades on its own. The stress value
 * also selects a band, whose key looks up the icon in the image theme.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { findStressBand } from '../../stats/stress/stressBands';
import type { HomeCardValue } from '../homeState';
import { cardWidth } from './cardSizes';
import { ValuePill } from './ValuePill';
import { withErrorBoundary } from './withErrorBoundary';

interface StressAndOxygenCardProps {
  stress: HomeCardValue;
  isStressLoading: boolean;
  isOxygenLoading: boolean;
  oxygen: HomeCardValue;
  onStressPress: () => void;
  onOxygenPress: () => void;
}

/** Shows stress and blood oxygen as two pills, in the space of one card. */
export const StressAndOxygenCard = withErrorBoundary(function StressAndOxygenCard(
  props: StressAndOxygenCardProps,
) {
  const { stress, isStressLoading, isOxygenLoading, oxygen, onStressPress, onOxygenPress } = props;
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  // May be undefined, in which case the pill gets no icon. An absent reading is shown as "_", or
  // "_%" for oxygen, while a real 0 stays 0.
  const stressBand = findStressBand(stress.lastValue);
  return (
    <View style={styles.column}>
      <ValuePill
        value={`${stress.lastValue ?? '_'}`}
        label={language.strings('pressure')}
        isLoading={isStressLoading}
        measuredAt={stress.time}
        icon={stressBand && imageTheme[stressBand.iconKey]}
        onPress={onStressPress}
      />
      <ValuePill
        value={`${oxygen.lastValue ?? '_'}%`}
        label={language.strings('blood_oxygen')}
        isLoading={isOxygenLoading}
        measuredAt={oxygen.time}
        icon={imageTheme.homeCardBloodOxyIcon}
        onPress={onOxygenPress}
      />
    </View>
  );
});

/**
 * Each pill is 0.48 of cardWidth high, so space-between leaves 0.04 of cardWidth as the gap
 * between them.
 */
const styles = StyleSheet.create({ column: { height: cardWidth, justifyContent: 'space-between' } });
