import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { padTwoDigits } from '../../platform/dates/calendar';
import { useDynamicsContext } from '../context/dynamics';
import { clampDate, type DatePart, type DateRange, getDateParts, getWheelLimits } from './dateParts';
import { WheelBand, WheelColumn } from './WheelColumn';
import { renderAccentRow } from './wheelStyles';

interface DateWheelProps extends DateRange {
  /** Day that is shown initially. */
  initialDate: Date;
  /** Called whenever the wheels show another day, even while they are still turning. The time is midnight. */
  onChange: (date: Date) => void;
  rowHeight?: number;
}

const dateParts: readonly DatePart[] = ['year', 'month', 'day'];
const labelKeys = { year: 'year', month: 'month_name', day: 'day' } as const;

/** Shows wheels for the year, the month and the day. */
export function DateWheel({ initialDate, minDate, maxDate, onChange, rowHeight = 64 }: DateWheelProps) {
  const { strings } = useDynamicsContext().language;
  const range = { minDate, maxDate };
  const [date, setDate] = useState(initialDate);
  // Several wheels may turn at once. Each keeps its own value, even if the values don't form a valid date.
  const wheelValues = useRef(getDateParts(initialDate));
  const wheelLimits = getWheelLimits(date, range);
  const updateDatePart = (part: DatePart, value: number) => {
    wheelValues.current = { ...wheelValues.current, [part]: value };
    const newDate = clampDate(wheelValues.current, range);
    onChange(newDate);
    return newDate;
  };
  const currentParts = getDateParts(date);
  return (
    <WheelBand rowHeight={rowHeight}>
      {dateParts.map((part) => {
        const [first, last] = wheelLimits[part];
        const rows = Array.from({ length: last - first + 1 }, (_, index) => padTwoDigits(first + index));
        return (
          <WheelColumn
            key={`${part} ${first}`}
            label={strings(labelKeys[part])}
            rows={rows}
            initialIndex={currentParts[part] - first}
            rowHeight={rowHeight}
            renderRow={renderAccentRow}
            onChange={(index) => updateDatePart(part, first + index)}
            onSelect={(index) => setDate(updateDatePart(part, first + index))}
            style={part === 'year' ? styles.year : styles.column}
          />
        );
      })}
    </WheelBand>
  );
}

const styles = StyleSheet.create({ column: { flex: 1 }, year: { flex: 1.4 } });
