import { usesTwelveHourClock } from '../../platform/userTimeFormat';
import { createTimeWheels, getTimeFromWheels } from './timeWheels';
import { WheelSheet } from './WheelSheet';

interface TimeSheetProps {
  visible: boolean;
  title: string;
  /** Initial time, as HH:mm. The result has the same format. */
  time: string;
  onConfirm: (time: string) => void;
  /** Called when the sheet should be closed, whether the user has confirmed or cancelled. */
  onCancel: () => void;
}

/** Shows a sheet for selecting a time, in the user's 12-hour or 24-hour format. */
export function TimeSheet({ time, onConfirm, ...sheetProps }: TimeSheetProps) {
  return (
    <WheelSheet
      {...sheetProps}
      wheels={createTimeWheels(time, usesTwelveHourClock())}
      onConfirm={(...rows) => onConfirm(getTimeFromWheels(rows))}
    />
  );
}
