import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { IllustrationSlot } from '../../stats/daySlots';
import type { HomeCardValue } from '../homeState';
import { heartRateBar } from './cardValues';
import { guardedCard } from './guardedCard';
import { CardNumber, ChartEnds, HomeCard } from './HomeCard';
import { chartHeight, contentWidth } from './measures';
import { useCardDay } from './useCardDay';

interface HeartRateCardProps {
  isWaiting: boolean;
  newest: HomeCardValue;
  hours: readonly IllustrationSlot[];
  onPress: () => void;
}

export const HeartRateCard = guardedCard(function HeartRateCard({
  isWaiting,
  newest,
  hours,
  onPress,
}: HeartRateCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const { strings } = language;
  return (
    <HomeCard
      title={strings('heart_rate')}
      isWaiting={isWaiting}
      day={useCardDay(newest.time)}
      icon={imageTheme.homeCardHeartRateIcon}
      onPress={onPress}
    >
      <CardNumber value={newest.lastValue ?? '_'} unit={strings('times_min')} />
      <View>
        <View style={styles.chart}>
          {hours.map((hour) => (
            <HourBar key={hour.index} hour={hour} color={colorTheme.accentColor} />
          ))}
        </View>
        <ChartEnds left="00:00" right="24:00" />
      </View>
    </HomeCard>
  );
});

function HourBar({ hour, color }: { hour: IllustrationSlot; color: string }) {
  const bar = heartRateBar(hour);
  if (!bar) return null;
  const place = {
    // On whole pixels, or some bars would look wider than others.
    left: Math.round((hour.index / 23) * (contentWidth - barWidth)),
    bottom: bar.bottom * chartHeight,
    height: bar.height * chartHeight,
  };
  return <View style={[styles.bar, place, { backgroundColor: color }]} />;
}

const barWidth = 2;

const styles = StyleSheet.create({
  chart: { height: chartHeight },
  bar: { position: 'absolute', width: barWidth },
});
