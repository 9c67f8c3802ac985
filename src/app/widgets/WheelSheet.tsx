import { useRef, useState } from 'react';
import { phone } from '../../platform/phone';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';
import { getInitialRows, type Wheel, WheelGroup } from './WheelGroup';
import { iosWheelStyle, renderAccentRow, renderRuledRow } from './wheelStyles';

interface WheelPickerProps {
  title?: string;
  /** Read each time the sheet is opened. */
  wheels: readonly Wheel[];
  /** Called with the row of each wheel, and then `onCancel`. A wheel without a choice gives no result. */
  onConfirm: (...rows: string[]) => void;
  /** Asks for closing: the caller clears `visible`. */
  onCancel: () => void;
  isTitlePlain?: boolean;
  buttonHeight?: number;
  /** Like a ruler. An iPhone has its own wheels. */
  hasRuler?: boolean;
  /** There is a value, of which the wheels may show less than it tells: unless they were turned, it stays. */
  hasValue?: boolean;
}

/** A sheet with one value to choose on wheels, such as a time or a weight. */
export function WheelSheet({ visible, ...pickerProps }: WheelPickerProps & { visible: boolean }) {
  return (
    <Sheet visible={visible} label={pickerProps.title} onDismiss={pickerProps.onCancel}>
      <WheelPicker {...pickerProps} />
    </Sheet>
  );
}

function WheelPicker({ wheels, hasRuler, hasValue, onConfirm, onCancel, ...contentProps }: WheelPickerProps) {
  const defaultWheelStyle = { rowHeight: 88, renderRow: hasRuler ? renderRuledRow : renderAccentRow };
  const [initialRows] = useState(() => getInitialRows(wheels));
  const selectedRows = useRef(initialRows);
  const hasChanged = useRef(false);
  const updateRows = (...rows: string[]) => {
    hasChanged.current ||= rows.some((row, wheel) => row !== initialRows[wheel]);
    selectedRows.current = rows;
  };
  const confirm = () => {
    const rows = selectedRows.current.filter((row) => row !== undefined);
    if (rows.length === wheels.length && (hasChanged.current || !hasValue)) onConfirm(...rows);
    onCancel();
  };
  return (
    <PickerContent {...contentProps} onCancel={onCancel} onConfirm={confirm}>
      <WheelGroup
        {...(phone.os === 'ios' ? iosWheelStyle : defaultWheelStyle)}
        wheels={wheels.map((wheel) => ({ ...wheel, label: wheel.label ?? wheel.unit ?? contentProps.title }))}
        onChange={updateRows}
        onSelect={updateRows}
      />
    </PickerContent>
  );
}
