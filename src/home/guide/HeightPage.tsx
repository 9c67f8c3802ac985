import { useDynamicsContext } from '../../app/context/dynamics';
import { DataType, TargetChooseDialog } from '../../app/widgets/TargetChooseDialog';
import { centimetreRows, feetRows, inchRows } from '../../app/widgets/targetRows';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { nativeWheel } from '../../app/widgets/wheelLooks';
import { phone } from '../../platform/phone';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';
import type { GuidePageProps } from './guidePage';

export function HeightPage({ info, model }: GuidePageProps) {
  const { strings } = useDynamicsContext().language;
  const { heightData, lengthUnit } = info;
  const isMetric = lengthUnit === LengthUnit.CM_KM;
  const unit = strings(isMetric ? 'firstTime_page_cm' : 'in');
  const select = (height: number | string) => model.select({ heightData: Number(height) });
  if (phone.kind === 'android') {
    return (
      <TargetChooseDialog
        type={DataType.DATA_HEIGHT}
        unit={unit}
        currentValue={heightData}
        sureFunc={select}
      />
    );
  }
  if (isMetric) {
    const centimetres = { rows: centimetreRows, start: heightData, unit };
    return <WheelGroup {...nativeWheel} wheels={[centimetres]} onTurn={select} onChoose={select} />;
  }
  const selectFeet = (feetText: string, inchText: string) =>
    select(UnitConvertTool._onConvertFtToIn(feetText) + Number(inchText));
  const [feet, inches] = UnitConvertTool._onConvertInToFt(heightData);
  return (
    <WheelGroup
      {...nativeWheel}
      wheels={[
        { rows: feetRows, start: feet, unit: strings('ft') },
        { rows: inchRows, start: inches, unit },
      ]}
      onTurn={selectFeet}
      onChoose={selectFeet}
    />
  );
}
