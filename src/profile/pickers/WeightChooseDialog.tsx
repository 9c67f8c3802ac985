import { useDynamicsContext } from '../../app/context/dynamics';
import { kilogramRows, poundRows, tenthRows } from '../../app/widgets/targetRows';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { WeightUnit } from '../../platform/units';

interface WeightChooseDialogProps {
  visible: boolean;
  unit: WeightUnit;
  /** In kilograms or pounds, like the result; 0 if it isn't set. */
  weight: number;
  onConfirm: (weight: number) => void;
  /** Called when the sheet should close, even after a selection. */
  onCancel: () => void;
}

/** Sheet for selecting a weight with one decimal. */
export function WeightChooseDialog({ unit, weight, onConfirm, ...sheetProps }: WeightChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  const rows = unit === WeightUnit.Kg ? kilogramRows : poundRows;
  const wholeNumber = Math.trunc(weight);
  return (
    <WheelSheet
      {...sheetProps}
      title={strings('weight')}
      wheels={[
        { label: strings('weight'), rows, initialValue: wholeNumber || rows[0] },
        {
          rows: tenthRows,
          initialValue: (weight - wholeNumber).toFixed(1),
          unit: strings(unit === WeightUnit.Kg ? 'firstTime_page_kg' : 'unitLb'),
        },
      ]}
      hasExistingValue={weight > 0}
      onConfirm={(wholeText, tenthText) => onConfirm(Number(wholeText) + Number(tenthText))}
    />
  );
}
