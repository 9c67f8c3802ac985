import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { HomeCardValue } from '../homeState';
import { vitalityPoints, vitalityShare } from './cardValues';
import { guardedCard } from './guardedCard';
import { ChartEnds, HomeCard } from './HomeCard';
import { chartHeight } from './measures';
import { useCardDay } from './useCardDay';

/** The score of the last seven days, on the way to 100 points. */
interface VitalityScoreCardProps {
  isWaiting: boolean;
  score: HomeCardValue;
  onPress: () => void;
}

export const VitalityScoreCard = guardedCard(function VitalityScoreCard({
  isWaiting,
  score,
  onPress,
}: VitalityScoreCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const filled = {
    width: `${vitalityShare(score.lastValue) * 100}%`,
    backgroundColor: colorTheme.flatListItemDividerColor2,
  } as const;
  return (
    <HomeCard
      title={language.strings('vital_index')}
      isWaiting={isWaiting}
      day={useCardDay(score.time)}
      icon={imageTheme.iconVitalityScore}
      onPress={onPress}
      summary={vitalityPoints(score.lastValue)}
    >
      <View>
        <View style={[styles.track, { backgroundColor: colorTheme.vitalityViewBgColor }]}>
          <View style={[styles.filled, filled]} />
        </View>
        <ChartEnds left="0" right="100" />
      </View>
    </HomeCard>
  );
});

const styles = StyleSheet.create({
  track: { height: chartHeight, borderRadius: chartHeight / 2, overflow: 'hidden' },
  filled: { height: chartHeight },
});
