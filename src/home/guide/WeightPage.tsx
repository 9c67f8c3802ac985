/*
 * Lets the user pick a weight as a whole part and tenths, with one picker view on Android and two
 * wheels elsewhere. Both variants start from `values` and pass each choice to `selectWeight`,
 * which writes it to the guide's model, so the page holds no weight of its own.
 */
import { useDynamicsContext } from '../../app/context/dynamics';
import { createNumberRows, poundRows, tenthRows } from '../../app/widgets/targetRows';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { iosWheelStyle } from '../../app/widgets/wheelStyles';
import { phone } from '../../platform/phone';
import { WeightUnit } from '../../platform/units';
import { WeightChooseView } from '../../profile/pickers/WeightChooseView';
import type { GuidePageProps } from './guidePageProps';

export function WeightPage({ values, model }: GuidePageProps) {
  const { strings } = useDynamicsContext().language;
  const { weightUnit, weightHighData, weightLowData } = values;
  const unit = strings(weightUnit === WeightUnit.Kg ? 'firstTime_page_kg' : 'unitLb');
  // Both parts are written together, even if just one has changed. `getPersonalValues` later adds
  // them, so the texts "70" and "0.5" end up as 70.5.
  const selectWeight = (wholeText: string, tenthsText: string) =>
    model.updateValues({ weightHighData: Number(wholeText), weightLowData: Number(tenthsText) });
  if (phone.os === 'android') {
    return (
      <WeightChooseView
        unit={unit}
        highValue={weightHighData}
        lowValue={weightLowData}
        sureFunc={selectWeight}
      />
    );
  }
  const wholeNumberRows = weightUnit === WeightUnit.Kg ? createNumberRows(30, 250) : poundRows;
  return (
    <WheelGroup
      {...iosWheelStyle}
      wheels={[
        { label: strings('weight'), rows: wholeNumberRows, initialValue: weightHighData, unit },
        { rows: tenthRows, initialValue: weightLowData, unit },
      ]}
      onChange={selectWeight}
      onSelect={selectWeight}
    />
  );
}
