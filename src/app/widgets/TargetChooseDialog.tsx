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
  /** Shown beside the value and handed back with it. For a height only the text of "firstTime_page_cm" means centimetres. */
  unit: string;
  /** Chosen at first; a height that isn't in centimetres is in inches. Later values change nothing. */
  currentValue: number | string;
  /** Called while the list turns and when it comes to rest, with the row's text, or with the total of inches. */
  sureFunc: (value: number | string, unit: string) => void;
}

/** The smallest phones have no room for five rows beside what stands around the list. */
const wheelLayout = { rowHeight: 70, visibleRows: WINDOW_HEIGHT < 600 ? 3 : 5 };

/** A list to snap a height or a goal from, as a part of a page. */
export function TargetChooseDialog({ type, unit, currentValue, sureFunc }: TargetChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  if (type === DataType.DATA_HEIGHT && unit !== strings('firstTime_page_cm')) {
    const [feet, inches] = UnitConvertTool._onConvertInToFt(currentValue);
    const reportHeight = (feetText: string, inchText: string) =>
      sureFunc(UnitConvertTool._onConvertFtToIn(feetText) + Number(inchText), unit);
    return (
      <WheelGroup
        {...wheelLayout}
        hasSeparateBands
        wheels={[
          { rows: feetRows, initialValue: feet, unit: strings('ft') },
          { rows: inchRows, initialValue: inches, unit },
        ]}
        onChange={reportHeight}
        onSelect={reportHeight}
      />
    );
  }
  const reportValue = (value: string) => sureFunc(value, unit);
  const rows = getTargetRows(type, DataCache.getInstance().unitProps.lengthUnitType);
  return (
    <WheelGroup
      {...wheelLayout}
      wheels={[{ rows, initialValue: currentValue, unit }]}
      renderRow={renderRuledRow}
      onChange={reportValue}
      onSelect={reportValue}
    />
  );
}
