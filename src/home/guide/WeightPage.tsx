import { useDynamicsContext } from '../../app/context/dynamics';
import { numberRows, tenthRows } from '../../app/widgets/targetRows';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { nativeWheel } from '../../app/widgets/wheelLooks';
import { phone } from '../../platform/phone';
import { WeightUnit } from '../../platform/units';
import { WeightChooseView } from '../../profile/pickers/WeightChooseView';
import type { GuidePageProps } from './guidePage';

export function WeightPage({ info, model }: GuidePageProps) {
  const { strings } = useDynamicsContext().language;
  const { weightUnit, weightHighData, weightLowData } = info;
  const unit = strings(weightUnit === WeightUnit.Kg ? 'firstTime_page_kg' : 'unitLb');
  const select = (high: string, low: string) =>
    model.select({ weightHighData: Number(high), weightLowData: Number(low) });
  if (phone.kind === 'android') {
    return (
      <WeightChooseView unit={unit} highValue={weightHighData} lowValue={weightLowData} sureFunc={select} />
    );
  }
  return (
    <WheelGroup
      {...nativeWheel}
      wheels={[
        { rows: numberRows(30, 250), start: weightHighData, unit },
        { rows: tenthRows, start: weightLowData, unit },
      ]}
      onTurn={select}
      onChoose={select}
    />
  );
}
