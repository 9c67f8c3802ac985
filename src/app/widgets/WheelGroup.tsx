import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';
import { WheelBand, WheelColumn } from './WheelColumn';

export interface Wheel {
  /** The texts of the rows, which are also the values. */
  rows: readonly string[];
  /** The value chosen at first. One that no row has leaves the wheel at its top, without a choice. */
  start?: string | number;
  /** Stands at the right end of the chosen row. */
  unit?: string;
}

interface WheelGroupProps {
  /** Their rows and starts count once, when the group appears. */
  wheels: readonly Wheel[];
  /** Called each time a wheel comes to rest, as soon as every wheel has a choice. */
  onChoose: (...values: string[]) => void;
  rowHeight: number;
  visibleRows?: number;
  /** Marks the middle row of each wheel apart, in place of one band across all of them. */
  hasSeparateBands?: boolean;
  renderRow?: (row: string, isChosen: boolean) => ReactNode;
}

/** Wheels side by side that together make up one value. */
export function WheelGroup(props: WheelGroupProps) {
  const { wheels, onChoose, rowHeight, visibleRows = 3, hasSeparateBands, renderRow } = props;
  const [columns] = useState(() => wheels.map((wheel) => ({ ...wheel, startIndex: startOf(wheel) })));
  const [chosen] = useState(() => columns.map(({ rows, startIndex }) => rows[startIndex]));

  const choose = (column: number, value: string | undefined) => {
    chosen[column] = value;
    const values = chosen.filter((known) => known !== undefined);
    if (values.length === columns.length) onChoose(...values);
  };
  const drawn = columns.map(({ rows, startIndex, unit }, column) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a wheel is its place
    <View key={column} style={styles.column}>
      <OptionalBand isShown={hasSeparateBands} rowHeight={rowHeight} visibleRows={visibleRows}>
        <WheelColumn
          rows={rows}
          startIndex={startIndex}
          rowHeight={rowHeight}
          visibleRows={visibleRows}
          renderRow={renderRow}
          onRest={(index) => choose(column, rows[index])}
          style={styles.wheel}
        />
      </OptionalBand>
      {unit ? <Unit text={unit} /> : null}
    </View>
  ));
  if (hasSeparateBands) return <View style={styles.apart}>{drawn}</View>;
  return (
    <WheelBand rowHeight={rowHeight} visibleRows={visibleRows}>
      {drawn}
    </WheelBand>
  );
}

function startOf({ rows, start }: Wheel): number {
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
