import { usesTwelveHourClock } from '../../platform/userTimeFormat';
import { createTimeWheels, getTimeFromWheels } from './timeWheels';
import { WheelSheet } from './WheelSheet';

interface TimeSheetProps {
  visible: boolean;
  title: string;
  /** "HH:mm", as the result. */
  time: string;
  onConfirm: (time: string) => void;
  /** Asks for closing, also after a choice. */
  onCancel: () => void;
}

/** A sheet to choose a time of the day on the clock that the user reads. */
export function TimeSheet({ time, onConfirm, ...sheetProps }: TimeSheetProps) {
  return (
    <WheelSheet
      {...sheetProps}
      wheels={createTimeWheels(time, usesTwelveHourClock())}
      onConfirm={(...rows) => onConfirm(getTimeFromWheels(rows))}
    />
  );
}
