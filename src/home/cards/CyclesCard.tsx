import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { _getColorByDate, _getTodayCycleStatus } from '../../health/cycle/cycleDays';
import type { HomeCycleData } from '../../health/cycle/cycleRecord';
import { dateToDay } from '../../health/cycle/days';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { addDays } from '../../platform/dates/calendar';
import { guardedCard } from './guardedCard';
import { ChartEnds, HomeCard } from './HomeCard';
import { PillStrip } from './PillStrip';

const daysAround = [-3, -2, -1, 0, 1, 2, 3];

interface CyclesCardProps {
  isWaiting: boolean;
  cycle: HomeCycleData;
  onPress: () => void;
}

export const CyclesCard = guardedCard(function CyclesCard({ isWaiting, cycle, onPress }: CyclesCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  const today = useToday();
  const monthAndDay = (days: number) => DateTimeChangeTool._getFormatMmDdDate(addDays(today, days));
  const colors = daysAround.map((days, place) =>
    place < Number(cycle.femaleCycle)
      ? _getColorByDate(cycle, dateToDay(new Date(today)) + days, colorTheme)
      : colorTheme.tabCommonBackgroundColor,
  );
  return (
    <HomeCard
      title={language.strings('female_health')}
      isWaiting={isWaiting}
      day={isWaiting ? undefined : _getTodayCycleStatus(cycle)}
      icon={imageTheme.homeCardFemaleHealthIcon}
      onPress={onPress}
      summary=""
    >
      <View>
        <PillStrip colors={colors} />
        <ChartEnds left={monthAndDay(-3)} right={monthAndDay(3)} />
      </View>
    </HomeCard>
  );
});
