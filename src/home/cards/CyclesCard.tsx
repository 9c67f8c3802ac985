/*
 * Shows a week of the menstrual cycle centred on today as a strip of coloured pills. The day
 * offsets are turned into epoch days and coloured from the cycle data, while the same offsets give
 * the dates below the strip. An error boundary around the card keeps a failure from taking down
 * its neighbours.
 */
import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { _getColorByDate, _getTodayCycleStatus } from '../../health/cycle/cycleStatus';
import { dateToEpochDay } from '../../health/cycle/epochDays';
import type { HomeCycleData } from '../../health/cycle/homeCycleData';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { addDays } from '../../platform/dates/calendar';
import { ChartEndLabels, HomeCard } from './HomeCard';
import { PillStrip } from './PillStrip';
import { withErrorBoundary } from './withErrorBoundary';

/**
 * Today sits in the middle. The end labels use -3 and 3 as well, so they must change together with
 * this list.
 */
const dayOffsets = [-3, -2, -1, 0, 1, 2, 3];

interface CyclesCardProps {
  isLoading: boolean;
  cycle: HomeCycleData;
  onPress: () => void;
}

export const CyclesCard = withErrorBoundary(function CyclesCard({
  isLoading,
  cycle,
  onPress,
}: CyclesCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const today = useToday();
  const formatDateAtOffset = (dayOffset: number) =>
    DateTimeChangeTool._getFormatMmDdDate(addDays(today, dayOffset));
  // Pills beyond the cycle length stay neutral: a length of 28 colours all seven, a length of 5
  // leaves the last two grey. A length that is not a number fails the comparison, so the whole
  // strip stays neutral.
  const colors = dayOffsets.map((dayOffset, index) =>
    index < Number(cycle.femaleCycle)
      ? _getColorByDate(cycle, dateToEpochDay(new Date(today)) + dayOffset, colorTheme)
      : colorTheme.tabCommonBackgroundColor,
  );
  return (
    <HomeCard
      title={language.strings('female_health')}
      isLoading={isLoading}
      dayLabel={isLoading ? undefined : _getTodayCycleStatus(cycle)}
      icon={imageTheme.homeCardFemaleHealthIcon}
      onPress={onPress}
      chartSummary=""
    >
      <View>
        <PillStrip colors={colors} />
        <ChartEndLabels left={formatDateAtOffset(-3)} right={formatDateAtOffset(3)} />
      </View>
    </HomeCard>
  );
});
