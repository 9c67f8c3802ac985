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

const [FEWEST_INCHES, MOST_INCHES] = [17, 100];

/** A sheet to choose a height in centimetres, or in feet and inches. */
export function HeightChooseDialog({ unit, height, onConfirm, ...sheet }: HeightChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  const title = strings('height');
  if (unit === LengthUnit.CM_KM) {
    // A height that was chosen in inches has tenths.
    const start = Math.ceil(height) || centimetreRows[0];
    const wheel = { rows: centimetreRows, start, unit: strings('firstTime_page_cm') };
    return (
      <WheelSheet
        {...sheet}
        title={title}
        wheels={[wheel]}
        isRuled
        isSet={height > 0}
        onConfirm={(centimetres) => onConfirm(Number(centimetres))}
      />
    );
  }
  const [feet, inches] = UnitConvertTool._onConvertInToFt(height);
  const confirm = (feetRow: string, inchRow: string) => {
    const total = UnitConvertTool._onConvertFtToIn(feetRow) + Number(inchRow);
    if (total < FEWEST_INCHES || total > MOST_INCHES) toastShort(strings('height_setting_tip'));
    else onConfirm(total);
  };
  return (
    <WheelSheet
      {...sheet}
      title={title}
      wheels={[
        { rows: feetRows, start: feet || 1, unit: strings('ft') },
        { rows: inchRows, start: inches, unit: strings('in') },
      ]}
      isSet={height > 0}
      onConfirm={confirm}
    />
  );
}
