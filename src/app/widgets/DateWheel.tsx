import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { twoDigits } from '../../platform/dates/calendar';
import { useDynamicsContext } from '../context/dynamics';
import { type DatePart, type DateSpan, dateWheelLimits, turnDate } from './dateWheelRows';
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
  const [date, setDate] = useState(start);
  const span = { earliest, latest };
  const limits = dateWheelLimits(date, span);
  const turn = (part: DatePart, value: number) => {
    const turned = turnDate(date, part, value, span);
    onChange(turned);
    return turned;
  };
  const chosen = { year: date.getFullYear(), month: date.getMonth() + 1, day: date.getDate() };
  return (
    <WheelBand rowHeight={rowHeight}>
      {parts.map((part) => {
        const [first, last] = limits[part];
        const rows = Array.from({ length: last - first + 1 }, (_, index) => twoDigits(first + index));
        return (
          <WheelColumn
            key={`${part} ${first}-${last}`}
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
