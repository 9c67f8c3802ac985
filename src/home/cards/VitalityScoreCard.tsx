/*
 * Turns a score into a partly filled bar and a text in points. Both come from the same raw value,
 * in thousandths of a point, but through separate helpers: 50,000 fills half the bar and reads
 * "50". An undefined score leaves the bar and the text empty.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { HomeCardValue } from '../homeState';
import { chartHeight } from './cardSizes';
import { formatVitalityPoints, getVitalityProgress } from './cardValues';
import { ChartEndLabels, HomeCard } from './HomeCard';
import { useDayLabel } from './useDayLabel';
import { withErrorBoundary } from './withErrorBoundary';

interface VitalityScoreCardProps {
  isLoading: boolean;
  score: HomeCardValue;
  onPress: () => void;
}

/** Shows the vitality score of the last seven days as a bar that is full at 100 points. */
export const VitalityScoreCard = withErrorBoundary(function VitalityScoreCard({
  isLoading,
  score,
  onPress,
}: VitalityScoreCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  // The helper returns 0 to 1, so 0.5 becomes "50%". The const assertion keeps the width typed as
  // a percentage; a plain string would not be accepted as a style width.
  const filledStyle = {
    width: `${getVitalityProgress(score.lastValue) * 100}%`,
    backgroundColor: colorTheme.flatListItemDividerColor2,
  } as const;
  return (
    <HomeCard
      title={language.strings('vital_index')}
      isLoading={isLoading}
      dayLabel={useDayLabel(score.time)}
      icon={imageTheme.iconVitalityScore}
      onPress={onPress}
      chartSummary={formatVitalityPoints(score.lastValue)}
    >
      <View>
        <View style={[styles.track, { backgroundColor: colorTheme.vitalityViewBgColor }]}>
          <View style={[styles.filled, filledStyle]} />
        </View>
        <ChartEndLabels left="0" right="100" />
      </View>
    </HomeCard>
  );
});

/**
 * The filled part has square corners, and overflow hidden clips it to the rounded ends of the
 * track.
 */
const styles = StyleSheet.create({
  track: { height: chartHeight, borderRadius: chartHeight / 2, overflow: 'hidden' },
  filled: { height: chartHeight },
});
