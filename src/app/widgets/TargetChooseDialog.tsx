import { DataCache } from '../../platform/DataCache';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { DataType, feetRows, getTargetRows, inchRows } from './targetRows';
import { WheelGroup } from './WheelGroup';
import { renderRuledRow } from './wheelStyles';

export { DataType } from './targetRows';

export interface TargetChooseDialogProps {
  type: DataType;
  /**
   * Unit that is shown next to the value and passed to `sureFunc`. A height is in centimetres only if this is the text
   * of "firstTime_page_cm".
   */
  unit: string;
  /** Value that is selected initially. A height is in inches if `unit` isn't centimetres. Later changes are ignored. */
  currentValue: number | string;
  /** Called while the wheels turn and when they stop, with the text of the selected row, or with a height in inches. */
  sureFunc: (value: number | string, unit: string) => void;
}

/** The smallest phones have space for only three rows. */
const wheelLayout = { rowHeight: 70, visibleRows: WINDOW_HEIGHT < 600 ? 3 : 5 };

/** Shows wheels for selecting a height or a goal. They are part of a screen, not a dialog. */
export function TargetChooseDialog({ type, unit, currentValue, sureFunc }: TargetChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  if (type === DataType.DATA_HEIGHT && unit !== strings('firstTime_page_cm')) {
    const [feet, inches] = UnitConvertTool._onConvertInToFt(currentValue);
    const handleHeightChange = (feetText: string, inchText: string) =>
      sureFunc(UnitConvertTool._onConvertFtToIn(feetText) + Number(inchText), unit);
    return (
      <WheelGroup
        {...wheelLayout}
        hasSeparateBands
        wheels={[
          { rows: feetRows, initialValue: feet, unit: strings('ft') },
          { rows: inchRows, initialValue: inches, unit },
        ]}
        onChange={handleHeightChange}
        onSelect={handleHeightChange}
      />
    );
  }
  const handleValueChange = (value: string) => sureFunc(value, unit);
  const rows = getTargetRows(type, DataCache.getInstance().unitProps.lengthUnitType);
  return (
    <WheelGroup
      {...wheelLayout}
      wheels={[{ rows, initialValue: currentValue, unit }]}
      renderRow={renderRuledRow}
      onChange={handleValueChange}
      onSelect={handleValueChange}
    />
  );
}
