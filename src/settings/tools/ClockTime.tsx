/*
 * Renders a time as text and chooses between two layouts by the clock format of the user.
 */
import { useDynamicsContext } from '../../app/context/dynamics';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { Text } from '../../app/widgets/Text';
import { formatTwelveHourTime, getAmPmLabel } from '../../platform/dates/timeFormats';
import { usesTwelveHourClock } from '../../platform/userTimeFormat';

/** Shows a time ("HH:mm") in large digits, in the 12-hour or 24-hour format of the user. */
export function ClockTime({ time }: { time: string }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const { rowTextStyle } = useReadingDirection();
  const style = [textTheme.flatListAlarmItemTitle, rowTextStyle];
  if (!usesTwelveHourClock()) return <Text style={style}>{time}</Text>;
  // The AM/PM label is nested in the outer `Text`, so it flows on the same line as the digits and
  // can still have its own style.
  return (
    <Text style={style}>
      {formatTwelveHourTime(time)}
      <Text style={textTheme.flatListItemTitle}>{getAmPmLabel(time)}</Text>
    </Text>
  );
}
