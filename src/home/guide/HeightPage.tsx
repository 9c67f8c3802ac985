/*
 * Lets the user choose a height, with a dialog on Android and with wheels elsewhere. The wheels
 * show either centimetres or feet and inches. Whichever control is used, the result reaches the
 * model as one number in the selected unit, so heightData can only be read together with
 * lengthUnit.
 */
import { useDynamicsContext } from '../../app/context/dynamics';
import { DataType, TargetChooseDialog } from '../../app/widgets/TargetChooseDialog';
import { centimetreRows, feetRows, inchRows } from '../../app/widgets/targetRows';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { iosWheelStyle } from '../../app/widgets/wheelStyles';
import { phone } from '../../platform/phone';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';
import type { GuidePageProps } from './guidePageProps';

export function HeightPage({ values, model }: GuidePageProps) {
  const { strings } = useDynamicsContext().language;
  const { heightData, lengthUnit } = values;
  const isMetric = lengthUnit === LengthUnit.CM_KM;
  const unit = strings(isMetric ? 'firstTime_page_cm' : 'in');
  // The controls may report a number or the text of a row, and the model must hold a number.
  const selectHeight = (height: number | string) => model.updateValues({ heightData: Number(height) });
  if (phone.os === 'android') {
    return (
      <TargetChooseDialog
        type={DataType.DATA_HEIGHT}
        unit={unit}
        currentValue={heightData}
        sureFunc={selectHeight}
      />
    );
  }
  if (isMetric) {
    const centimetreWheel = { rows: centimetreRows, initialValue: heightData, unit };
    return (
      <WheelGroup
        {...iosWheelStyle}
        wheels={[centimetreWheel]}
        onChange={selectHeight}
        onSelect={selectHeight}
      />
    );
  }
  // Both wheels report on each change, and their rows are joined into inches: 5 ft and 6 in are
  // stored as 66.
  const selectFeetAndInches = (feetText: string, inchText: string) =>
    selectHeight(UnitConvertTool._onConvertFtToIn(feetText) + Number(inchText));
  // Splits the stored inches for the two wheels, so 66 starts them at 5 and 6.
  const [feet, inches] = UnitConvertTool._onConvertInToFt(heightData);
  return (
    <WheelGroup
      {...iosWheelStyle}
      wheels={[
        { rows: feetRows, initialValue: feet, unit: strings('ft') },
        { rows: inchRows, initialValue: inches, unit },
      ]}
      onChange={selectFeetAndInches}
      onSelect={selectFeetAndInches}
    />
  );
}
