/*
 * Stacks a stress pill above a blood oxygen pill. Each pill has its own waiting flag, time and
 * press handler, so one can show its value while the other still waits. Only the stress icon
 * depends on the reading; the oxygen icon is fixed.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { stressBand } from '../../stats/stress/stressBands';
import type { HomeCardValue } from '../homeState';
import { guardedCard } from './guardedCard';
import { cardWidth } from './measures';
import { ValuePill } from './ValuePill';

interface StressAndOxygenProps {
  stress: HomeCardValue;
  isStressWaiting: boolean;
  isOxygenWaiting: boolean;
  oxygen: HomeCardValue;
  onStress: () => void;
  onOxygen: () => void;
}

/** Two pills in the place of one card. */
export const StressAndOxygen = guardedCard(function StressAndOxygen(props: StressAndOxygenProps) {
  const { stress, isStressWaiting, isOxygenWaiting, oxygen, onStress, onOxygen } = props;
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  // Without a band the icon is undefined too. The value texts use ??, so a reading of 0 is shown
  // as 0, and only an absent one becomes an underscore.
  const band = stressBand(stress.lastValue);
  return (
    <View style={styles.column}>
      <ValuePill
        value={`${stress.lastValue ?? '_'}`}
        label={language.strings('pressure')}
        isWaiting={isStressWaiting}
        time={stress.time}
        icon={band && imageTheme[band.icon]}
        onPress={onStress}
      />
      <ValuePill
        value={`${oxygen.lastValue ?? '_'}%`}
        label={language.strings('blood_oxygen')}
        isWaiting={isOxygenWaiting}
        time={oxygen.time}
        icon={imageTheme.homeCardBloodOxyIcon}
        onPress={onOxygen}
      />
    </View>
  );
});

/**
 * As tall as a card is wide, with the pills pushed to the top and bottom edges.
 */
const styles = StyleSheet.create({ column: { height: cardWidth, justifyContent: 'space-between' } });
