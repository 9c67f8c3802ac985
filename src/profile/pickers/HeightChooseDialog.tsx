import { useDynamicsContext } from '../../app/context/dynamics';
import { centimetreRows, feetRows, inchRows } from '../../app/widgets/targetRows';
import { toastShort } from '../../app/widgets/toast';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';

interface HeightChooseDialogProps {
  visible: boolean;
  unit: LengthUnit;
  /** In centimetres or inches, like the result; 0 if it isn't set. */
  height: number;
  onConfirm: (height: number) => void;
  /** Called when the sheet should close, even after a selection. */
  onCancel: () => void;
}

const [MIN_INCHES, MAX_INCHES] = [17, 100];

/** Sheet for selecting a height in centimetres, or in feet and inches. */
export function HeightChooseDialog({ unit, height, onConfirm, ...sheetProps }: HeightChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  const title = strings('height');
  if (unit === LengthUnit.CM_KM) {
    // A height that was selected in inches has decimals in centimetres.
    const initialValue = Math.ceil(height) || centimetreRows[0];
    const wheel = { rows: centimetreRows, initialValue, unit: strings('firstTime_page_cm') };
    return (
      <WheelSheet
        {...sheetProps}
        title={title}
        wheels={[wheel]}
        hasRuler
        hasExistingValue={height > 0}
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
      {...sheetProps}
      title={title}
      wheels={[
        { rows: feetRows, initialValue: feet || 1, unit: strings('ft') },
        { rows: inchRows, initialValue: inches, unit: strings('in') },
      ]}
      hasExistingValue={height > 0}
      onConfirm={confirmInches}
    />
  );
}
