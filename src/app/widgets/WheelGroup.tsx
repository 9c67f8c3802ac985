import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';
import { WheelBand, WheelColumn } from './WheelColumn';

export interface Wheel {
  /** Tells screen readers what the user selects with this wheel. Defaults to the unit. */
  label?: string;
  /** Texts of the rows. They are also the values. */
  rows: readonly string[];
  /** Value that is selected initially. If no row has it, the wheel shows the first row, but nothing is selected. */
  initialValue?: string | number;
  /** Shown at the right end of the selected row. */
  unit?: string;
  /** Row that is shown without the unit, e.g. "Off". */
  rowWithoutUnit?: string;
}

interface WheelGroupProps {
  /** Their rows and initial values are read only once, when the group appears. */
  wheels: readonly Wheel[];
  /** Called each time a wheel stops, if all wheels have a selection. */
  onSelect: (...values: string[]) => void;
  /** Called for each row that passes the middle, if all wheels have a selection. */
  onChange?: (...values: string[]) => void;
  rowHeight: number;
  visibleRows?: number;
  /** Whether each wheel has its own band that marks the middle row. By default, one band goes across all wheels. */
  hasSeparateBands?: boolean;
  renderRow?: (row: string, isSelected: boolean) => ReactNode;
}

/** Shows several wheels whose values belong together. */
export function WheelGroup(props: WheelGroupProps) {
  const { wheels, onSelect, onChange, rowHeight, visibleRows = 3, hasSeparateBands, renderRow } = props;
  const [initialWheels] = useState(wheels);
  const currentRows = useRef(getInitialRows(wheels));
  const [selectedRows, setSelectedRows] = useState(currentRows.current);

  const updateRow = (wheelIndex: number, row: string | undefined, callback: typeof onChange) => {
    currentRows.current = currentRows.current.map((otherRow, index) =>
      index === wheelIndex ? row : otherRow,
    );
    const rows = currentRows.current.filter((selectedRow) => selectedRow !== undefined);
    if (rows.length === initialWheels.length) callback?.(...rows);
  };
  const selectRow = (wheelIndex: number, row: string | undefined) => {
    updateRow(wheelIndex, row, onSelect);
    setSelectedRows(currentRows.current);
  };
  const wheelElements = initialWheels.map(
    ({ label, rows, initialValue, unit, rowWithoutUnit }, wheelIndex) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the order of the wheels never changes
      <View key={wheelIndex} style={styles.column}>
        <OptionalBand isShown={hasSeparateBands} rowHeight={rowHeight} visibleRows={visibleRows}>
          <WheelColumn
            label={label ?? unit}
            rows={rows}
            initialIndex={findInitialIndex(rows, initialValue)}
            rowHeight={rowHeight}
            visibleRows={visibleRows}
            renderRow={renderRow}
            onChange={(index) => updateRow(wheelIndex, rows[index], onChange)}
            onSelect={(index) => selectRow(wheelIndex, rows[index])}
            style={styles.wheel}
          />
        </OptionalBand>
        {unit && (rowWithoutUnit === undefined || selectedRows[wheelIndex] !== rowWithoutUnit) ? (
          <UnitLabel text={unit} />
        ) : null}
      </View>
    ),
  );
  if (hasSeparateBands) return <View style={styles.separateWheels}>{wheelElements}</View>;
  return (
    <WheelBand rowHeight={rowHeight} visibleRows={visibleRows}>
      {wheelElements}
    </WheelBand>
  );
}

/** Returns the rows that are selected initially. Undefined for a wheel without a selection. */
export const getInitialRows = (wheels: readonly Wheel[]) =>
  wheels.map(({ rows, initialValue }) => rows[findInitialIndex(rows, initialValue)]);

function findInitialIndex(rows: readonly string[], initialValue: Wheel['initialValue']): number {
  if (initialValue === undefined) return -1;
  return rows.findIndex((row) => row === String(initialValue) || Number(row) === Number(initialValue));
}

interface OptionalBandProps {
  isShown: boolean | undefined;
  rowHeight: number;
  visibleRows: number;
  children: ReactNode;
}

const OptionalBand = ({ isShown, children, ...bandProps }: OptionalBandProps) =>
  isShown ? <WheelBand {...bandProps}>{children}</WheelBand> : children;

function UnitLabel({ text }: { text: string }) {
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
  separateWheels: { flexDirection: 'row', gap: 12 },
  unit: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 14,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
