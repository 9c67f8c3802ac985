import { useRef } from 'react';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { useDynamicsContext } from '../context/dynamics';
import { DateWheel } from './DateWheel';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';

interface DateChoiceProps {
  title?: string;
  /** "YYYY-MM-DD", as the result. */
  day: string;
  /** The last day to choose from; otherwise a century ahead. */
  latest?: Date;
  onConfirm: (day: string) => void;
  /** Asks for closing, also after a choice. */
  onCancel: () => void;
}

const earliest = new Date(1923, 0, 1);
const inACentury = () => new Date(new Date().getFullYear() + 100, 11, 31);

/** A sheet to choose a day of the calendar. */
export function DateSheet({ visible, ...choice }: DateChoiceProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  const { title = strings('date') } = choice;
  return (
    <Sheet visible={visible} label={title} onDismiss={choice.onCancel}>
      <DateChoice {...choice} title={title} />
    </Sheet>
  );
}

function DateChoice({ title, day, latest = inACentury(), onConfirm, onCancel }: DateChoiceProps) {
  const chosen = useRef(day);
  const confirm = () => {
    onConfirm(chosen.current);
    onCancel();
  };
  return (
    <PickerContent title={title} onCancel={onCancel} onConfirm={confirm}>
      <DateWheel
        start={toDate(day)}
        earliest={earliest}
        latest={latest}
        onChange={(date) => {
          chosen.current = formatDate(date, 'YYYY-MM-DD');
        }}
      />
    </PickerContent>
  );
}
