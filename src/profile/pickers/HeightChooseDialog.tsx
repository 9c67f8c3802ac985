import { useDynamicsContext } from '../../app/context/dynamics';
import { centimetreRows, feetRows, inchRows } from '../../app/widgets/targetRows';
import { toastShort } from '../../app/widgets/toast';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';

interface HeightChooseDialogProps {
  visible: boolean;
  unit: LengthUnit;
  /** Centimetres or inches, as the result; 0 when not set. */
  height: number;
  onConfirm: (height: number) => void;
  /** Asks for closing, also after a choice. */
  onCancel: () => void;
}

const [MIN_INCHES, MAX_INCHES] = [17, 100];

/** A sheet to choose a height in centimetres, or in feet and inches. */
export function HeightChooseDialog({ unit, height, onConfirm, ...sheet }: HeightChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  const title = strings('height');
  if (unit === LengthUnit.CM_KM) {
    // A height that was chosen in inches has tenths.
    const initialValue = Math.ceil(height) || centimetreRows[0];
    const wheel = { rows: centimetreRows, initialValue, unit: strings('firstTime_page_cm') };
    return (
      <WheelSheet
        {...sheet}
        title={title}
        wheels={[wheel]}
        hasRuler
        hasValue={height > 0}
        onConfirm={(centimetres) => onConfirm(Number(centimetres))}
      />
    );
  }
  const [feet, inches] = UnitConvertTool._onConvertInToFt(height);
  const confirmInches = (feetText: string, inchText: string) => {
    const totalInches = UnitConvertTool._onConvertFtToIn(feetText) + Number(inchText);
    if (totalInches < MIN_INCHES || totalInches > MAX_INCHES) toastShort(strings('height_setting_tip'));
    else onConfirm(totalInches);
  };
  return (
    <WheelSheet
      {...sheet}
      title={title}
      wheels={[
        { rows: feetRows, initialValue: feet || 1, unit: strings('ft') },
        { rows: inchRows, initialValue: inches, unit: strings('in') },
      ]}
      hasValue={height > 0}
      onConfirm={confirmInches}
    />
  );
}
