import { useRef, useState } from 'react';
import { phone } from '../../platform/phone';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';
import { startRows, type Wheel, WheelGroup } from './WheelGroup';
import { accentRow, nativeWheel, ruledRow } from './wheelLooks';

interface WheelChoiceProps {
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
  isRuled?: boolean;
  /** There is a value, of which the wheels may show less than it tells: unless they were turned, it stays. */
  isSet?: boolean;
}

/** A sheet with one value to choose on wheels, such as a time or a weight. */
export function WheelSheet({ visible, ...choice }: WheelChoiceProps & { visible: boolean }) {
  return (
    <Sheet visible={visible} label={choice.title} onDismiss={choice.onCancel}>
      <WheelChoice {...choice} />
    </Sheet>
  );
}

function WheelChoice({ wheels, isRuled, isSet, onConfirm, onCancel, ...look }: WheelChoiceProps) {
  const ownWheel = { rowHeight: 88, renderRow: isRuled ? ruledRow : accentRow };
  const [start] = useState(() => startRows(wheels));
  const chosen = useRef(start);
  const isTurned = useRef(false);
  const choose = (...rows: string[]) => {
    isTurned.current ||= rows.some((row, wheel) => row !== start[wheel]);
    chosen.current = rows;
  };
  const confirm = () => {
    const rows = chosen.current.filter((row) => row !== undefined);
    if (rows.length === wheels.length && (isTurned.current || !isSet)) onConfirm(...rows);
    onCancel();
  };
  return (
    <PickerContent {...look} onCancel={onCancel} onConfirm={confirm}>
      <WheelGroup
        {...(phone.kind === 'ios' ? nativeWheel : ownWheel)}
        wheels={wheels.map((wheel) => ({ ...wheel, label: wheel.label ?? wheel.unit ?? look.title }))}
        onTurn={choose}
        onChoose={choose}
      />
    </PickerContent>
  );
}
