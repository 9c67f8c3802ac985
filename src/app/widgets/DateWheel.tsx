import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { padTwoDigits } from '../../platform/dates/calendar';
import { useDynamicsContext } from '../context/dynamics';
import { type DatePart, type DateSpan, dateWheelLimits, dateWithin, partsOf } from './dateWheelRows';
import { WheelBand, WheelColumn } from './WheelColumn';
import { accentRow } from './wheelLooks';

interface DateWheelProps extends DateSpan {
  /** The day shown at first. */
  start: Date;
  /** Called with each new day, at midnight, also while a wheel still turns. */
  onChange: (date: Date) => void;
  rowHeight?: number;
}

const parts: readonly DatePart[] = ['year', 'month', 'day'];
const names = { year: 'year', month: 'month_name', day: 'day' } as const;

/** Wheels for the year, the month and the day. */
export function DateWheel({ start, earliest, latest, onChange, rowHeight = 64 }: DateWheelProps) {
  const { strings } = useDynamicsContext().language;
  const span = { earliest, latest };
  const [date, setDate] = useState(start);
  // Several wheels may turn at once: each keeps its own number, whatever day the others make of it.
  const shown = useRef(partsOf(start));
  const limits = dateWheelLimits(date, span);
  const turn = (part: DatePart, value: number) => {
    shown.current = { ...shown.current, [part]: value };
    const turned = dateWithin(shown.current, span);
    onChange(turned);
    return turned;
  };
  const chosen = partsOf(date);
  return (
    <WheelBand rowHeight={rowHeight}>
      {parts.map((part) => {
        const [first, last] = limits[part];
        const rows = Array.from({ length: last - first + 1 }, (_, index) => padTwoDigits(first + index));
        return (
          <WheelColumn
            key={`${part} ${first}`}
            label={strings(names[part])}
            rows={rows}
            startIndex={chosen[part] - first}
            rowHeight={rowHeight}
            renderRow={accentRow}
            onTurn={(index) => turn(part, first + index)}
            onRest={(index) => setDate(turn(part, first + index))}
            style={part === 'year' ? styles.year : styles.column}
          />
        );
      })}
    </WheelBand>
  );
}

const styles = StyleSheet.create({ column: { flex: 1 }, year: { flex: 1.4 } });
