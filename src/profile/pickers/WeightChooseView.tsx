import { useDynamicsContext } from '../../app/context/dynamics';
import { kilogramRows, poundRows, tenthRows } from '../../app/widgets/targetRows';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { renderAccentRow } from '../../app/widgets/wheelStyles';

export interface WeightChooseViewProps {
  /** The translation of "firstTime_page_kg" stands for kilograms, any other text for pounds. */
  unit: string;
  /** The initial whole number and tenths. Changing them later has no effect. */
  highValue: number | string;
  lowValue: number | string;
  /** Called whenever another row passes the middle of a wheel, with the texts of both wheels. */
  sureFunc: (high: string, low: string) => void;
}

/** Two wheels for selecting a weight, as a part of a screen. */
export function WeightChooseView({ unit, highValue, lowValue, sureFunc }: WeightChooseViewProps) {
  const { strings } = useDynamicsContext().language;
  const wholeNumberRows = unit === strings('firstTime_page_kg') ? kilogramRows : poundRows;
  return (
    <WheelGroup
      rowHeight={88}
      wheels={[
        { label: strings('weight'), rows: wholeNumberRows, initialValue: highValue },
        { rows: tenthRows, initialValue: lowValue, unit },
      ]}
      renderRow={renderAccentRow}
      onChange={sureFunc}
      onSelect={sureFunc}
    />
  );
}
