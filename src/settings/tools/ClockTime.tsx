import { useDynamicsContext } from '../../app/context/dynamics';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { Text } from '../../app/widgets/Text';
import { dayHalf, twelveHourTime } from '../../platform/dates/clockTexts';
import { isTwelveHourClock } from '../../platform/userClock';

/** A time of the day ("HH:mm") in large figures, on the clock that the user reads. */
export function ClockTime({ time }: { time: string }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const { lineStyle } = useReadingDirection();
  const style = [textTheme.flatListAlarmItemTitle, lineStyle];
  if (!isTwelveHourClock()) return <Text style={style}>{time}</Text>;
  return (
    <Text style={style}>
      {twelveHourTime(time)}
      <Text style={textTheme.flatListItemTitle}>{dayHalf(time)}</Text>
    </Text>
  );
}
