import { useRef } from 'react';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { useDynamicsContext } from '../context/dynamics';
import { DateWheel } from './DateWheel';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';

interface DatePickerProps {
  title?: string;
  /** Initial day, as YYYY-MM-DD. The result has the same format. */
  day: string;
  /** Last day that can be selected. Defaults to the end of the year in 100 years. */
  maxDate?: Date;
  onConfirm: (day: string) => void;
  /** Called when the sheet should be closed, whether the user has confirmed or cancelled. */
  onCancel: () => void;
}

const MIN_DATE = new Date(1923, 0, 1);
const getDefaultMaxDate = () => new Date(new Date().getFullYear() + 100, 11, 31);

/** Shows a sheet for selecting a date. */
export function DateSheet({ visible, ...pickerProps }: DatePickerProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  const { title = strings('date') } = pickerProps;
  return (
    <Sheet visible={visible} label={title} onDismiss={pickerProps.onCancel}>
      <DatePicker {...pickerProps} title={title} />
    </Sheet>
  );
}

function DatePicker({ title, day, maxDate = getDefaultMaxDate(), onConfirm, onCancel }: DatePickerProps) {
  const selectedDay = useRef(day);
  const confirm = () => {
    onConfirm(selectedDay.current);
    onCancel();
  };
  return (
    <PickerContent title={title} onCancel={onCancel} onConfirm={confirm}>
      <DateWheel
        initialDate={toDate(day)}
        minDate={MIN_DATE}
        maxDate={maxDate}
        onChange={(date) => {
          selectedDay.current = formatDate(date, 'YYYY-MM-DD');
        }}
      />
    </PickerContent>
  );
}
