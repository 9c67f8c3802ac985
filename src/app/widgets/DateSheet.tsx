import { useRef } from 'react';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { useDynamicsContext } from '../context/dynamics';
import { DateWheel } from './DateWheel';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';

interface DateChoiceProps {
  /** "YYYY-MM-DD", as the result. */
  day: string;
  onConfirm: (day: string) => void;
  /** Asks for closing, also after a choice. */
  onCancel: () => void;
}

const earliest = new Date(1923, 0, 1);
const YEARS_AHEAD = 100;

/** A sheet to choose a day of the calendar. */
export function DateSheet({ visible, ...choice }: DateChoiceProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={visible} label={strings('date')} onDismiss={choice.onCancel}>
      <DateChoice {...choice} />
    </Sheet>
  );
}

function DateChoice({ day, onConfirm, onCancel }: DateChoiceProps) {
  const { strings } = useDynamicsContext().language;
  const chosen = useRef(day);
  const confirm = () => {
    onConfirm(chosen.current);
    onCancel();
  };
  return (
    <PickerContent title={strings('date')} onCancel={onCancel} onConfirm={confirm}>
      <DateWheel
        start={toDate(day)}
        earliest={earliest}
        latest={new Date(new Date().getFullYear() + YEARS_AHEAD, 11, 31)}
        onChange={(date) => {
          chosen.current = formatDate(date, 'YYYY-MM-DD');
        }}
      />
    </PickerContent>
  );
}
