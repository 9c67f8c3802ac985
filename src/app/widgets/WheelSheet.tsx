import { useRef, useState } from 'react';
import { phone } from '../../platform/phone';
import { PickerContent, type PickerContentProps } from './PickerSheet';
import { Sheet } from './Sheet';
import { getInitialRows, type Wheel, WheelGroup } from './WheelGroup';
import { iosWheelStyle, renderAccentRow, renderRuledRow } from './wheelStyles';

interface WheelPickerProps extends Pick<PickerContentProps, 'title' | 'keepsTitleCase' | 'buttonHeight'> {
  /** Read each time the sheet is opened. */
  wheels: readonly Wheel[];
  /** Called with the selected row of each wheel, before `onCancel`. Not called while a wheel has no selection. */
  onConfirm: (...rows: string[]) => void;
  /**
   * Called when the sheet should be closed, whether the user has confirmed or cancelled. The caller sets `visible` to
   * false.
   */
  onCancel: () => void;
  /** Whether the wheels look like a ruler. Has no effect on iPhones, which have their own style. */
  hasRuler?: boolean;
  /**
   * Whether there already is a value. It may be more precise than the wheels can show, so it's kept unless the user
   * turns them.
   */
  hasExistingValue?: boolean;
}

/** Shows a sheet with wheels for selecting one value, e.g. a time or a weight. */
export function WheelSheet({ visible, ...pickerProps }: WheelPickerProps & { visible: boolean }) {
  return (
    <Sheet visible={visible} label={pickerProps.title} onDismiss={pickerProps.onCancel}>
      <WheelPicker {...pickerProps} />
    </Sheet>
  );
}

function WheelPicker({
  wheels,
  hasRuler,
  hasExistingValue,
  onConfirm,
  onCancel,
  ...contentProps
}: WheelPickerProps) {
  const defaultWheelStyle = { rowHeight: 88, renderRow: hasRuler ? renderRuledRow : renderAccentRow };
  const [initialRows] = useState(() => getInitialRows(wheels));
  const selectedRows = useRef(initialRows);
  const hasChanged = useRef(false);
  const updateRows = (...rows: string[]) => {
    hasChanged.current ||= rows.some((row, wheelIndex) => row !== initialRows[wheelIndex]);
    selectedRows.current = rows;
  };
  const confirm = () => {
    const rows = selectedRows.current.filter((row) => row !== undefined);
    if (rows.length === wheels.length && (hasChanged.current || !hasExistingValue)) onConfirm(...rows);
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
