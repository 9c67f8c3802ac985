/*
 * Shows the latest heart rate above a small chart of the day's ranges. `getHeartRateBar` turns a
 * slot into fractions of the chart's height, and `HourBar` scales these to pixels and places the
 * bar by its hour.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { IllustrationSlot } from '../../stats/daySlots';
import type { HomeCardValue } from '../homeState';
import { chartHeight, contentWidth } from './cardSizes';
import { getHeartRateBar } from './cardValues';
import { CardNumber, ChartEndLabels, HomeCard } from './HomeCard';
import { useDayLabel } from './useDayLabel';
import { withErrorBoundary } from './withErrorBoundary';

interface HeartRateCardProps {
  isLoading: boolean;
  /**
   * A missing `lastValue` is shown as `_`, but a value of 0 would be shown as 0.
   */
  latestHeartRate: HomeCardValue;
  /**
   * `index` is the hour from 0 to 23. It sets the bar's position and is also its React key, so it
   * must not repeat.
   */
  hourlyRanges: readonly IllustrationSlot[];
  onPress: () => void;
}

export const HeartRateCard = withErrorBoundary(function HeartRateCard({
  isLoading,
  latestHeartRate,
  hourlyRanges,
  onPress,
}: HeartRateCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const { strings } = language;
  return (
    <HomeCard
      title={strings('heart_rate')}
      isLoading={isLoading}
      dayLabel={useDayLabel(latestHeartRate.time)}
      icon={imageTheme.homeCardHeartRateIcon}
      onPress={onPress}
    >
      <CardNumber value={latestHeartRate.lastValue ?? '_'} unit={strings('times_min')} />
      <View>
        <View style={styles.chart}>
          {hourlyRanges.map((hourlyRange) => (
            <HourBar key={hourlyRange.index} range={hourlyRange} color={colorTheme.accentColor} />
          ))}
        </View>
        <ChartEndLabels left="00:00" right="24:00" />
      </View>
    </HomeCard>
  );
});

function HourBar({ range, color }: { range: IllustrationSlot; color: string }) {
  const bar = getHeartRateBar(range);
  // A slot for which there is no bar leaves a gap. The other bars keep their places, because each
  // position depends on its own index.
  if (!bar) return null;
  // Dividing by 23 puts hour 0 at the left edge and lets the bar of hour 23 end at the right edge.
  // With a `contentWidth` of 117, hour 6 would be at 6 / 23 * 115 = 30.
  const position = {
    // Round to whole pixels. Otherwise some bars would look wider than others.
    left: Math.round((range.index / 23) * (contentWidth - barWidth)),
    bottom: bar.bottom * chartHeight,
    height: bar.height * chartHeight,
  };
  return <View style={[styles.bar, position, { backgroundColor: color }]} />;
}

/**
 * Declared below its use in `HourBar`, which works because that function runs after the module has
 * loaded.
 */
const barWidth = 2;

const styles = StyleSheet.create({
  chart: { height: chartHeight },
  bar: { position: 'absolute', width: barWidth },
});
