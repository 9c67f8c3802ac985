import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';
import { WheelBand, WheelColumn } from './WheelColumn';

export interface Wheel {
  /** What is chosen on it, for screen readers; without it they hear the unit. */
  label?: string;
  /** The texts of the rows, which are also the values. */
  rows: readonly string[];
  /** The value chosen at first. One that no row has leaves the wheel at its top, without a choice. */
  start?: string | number;
  /** Stands at the right end of the chosen row. */
  unit?: string;
  /** The row that has none, such as "Off". */
  rowWithoutUnit?: string;
}

interface WheelGroupProps {
  /** Their rows and starts count once, when the group appears. */
  wheels: readonly Wheel[];
  /** Called each time a wheel comes to rest, as soon as every wheel has a choice. */
  onChoose: (...values: string[]) => void;
  /** Called also for the rows that only pass the middle. */
  onTurn?: (...values: string[]) => void;
  rowHeight: number;
  visibleRows?: number;
  /** Marks the middle row of each wheel apart, in place of one band across all of them. */
  hasSeparateBands?: boolean;
  renderRow?: (row: string, isChosen: boolean) => ReactNode;
}

/** Wheels side by side that together make up one value. */
export function WheelGroup(props: WheelGroupProps) {
  const { wheels, onChoose, onTurn, rowHeight, visibleRows = 3, hasSeparateBands, renderRow } = props;
  const [columns] = useState(wheels);
  const chosen = useRef(startRows(wheels));
  const [rested, setRested] = useState(chosen.current);

  const turn = (column: number, row: string | undefined, report: typeof onTurn) => {
    chosen.current = chosen.current.map((other, index) => (index === column ? row : other));
    const rows = chosen.current.filter((known) => known !== undefined);
    if (rows.length === columns.length) report?.(...rows);
  };
  const rest = (column: number, row: string | undefined) => {
    turn(column, row, onChoose);
    setRested(chosen.current);
  };
  const drawn = columns.map(({ label, rows, start, unit, rowWithoutUnit }, column) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a wheel is its place
    <View key={column} style={styles.column}>
      <OptionalBand isShown={hasSeparateBands} rowHeight={rowHeight} visibleRows={visibleRows}>
        <WheelColumn
          label={label ?? unit}
          rows={rows}
          startIndex={startIndex(rows, start)}
          rowHeight={rowHeight}
          visibleRows={visibleRows}
          renderRow={renderRow}
          onTurn={(index) => turn(column, rows[index], onTurn)}
          onRest={(index) => rest(column, rows[index])}
          style={styles.wheel}
        />
      </OptionalBand>
      {unit && (rowWithoutUnit === undefined || rested[column] !== rowWithoutUnit) ? (
        <Unit text={unit} />
      ) : null}
    </View>
  ));
  if (hasSeparateBands) return <View style={styles.apart}>{drawn}</View>;
  return (
    <WheelBand rowHeight={rowHeight} visibleRows={visibleRows}>
      {drawn}
    </WheelBand>
  );
}

/** The rows chosen at first; undefined where a wheel has no choice yet. */
export const startRows = (wheels: readonly Wheel[]) =>
  wheels.map(({ rows, start }) => rows[startIndex(rows, start)]);

function startIndex(rows: readonly string[], start: Wheel['start']): number {
  if (start === undefined) return -1;
  return rows.findIndex((row) => row === String(start) || Number(row) === Number(start));
}

interface OptionalBandProps {
  isShown: boolean | undefined;
  rowHeight: number;
  visibleRows: number;
  children: ReactNode;
}

const OptionalBand = ({ isShown, children, ...band }: OptionalBandProps) =>
  isShown ? <WheelBand {...band}>{children}</WheelBand> : children;

function Unit({ text }: { text: string }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={styles.unit}>
      <Text style={textTheme.pickerUnitTitle}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flex: 1 },
  wheel: { width: '100%' },
  apart: { flexDirection: 'row', gap: 12 },
  unit: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 14,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
