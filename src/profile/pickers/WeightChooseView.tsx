import { useDynamicsContext } from '../../app/context/dynamics';
import { kilogramRows, poundRows, tenthRows } from '../../app/widgets/targetRows';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { renderAccentRow } from '../../app/widgets/wheelStyles';

export interface WeightChooseViewProps {
  /** The text of "firstTime_page_kg" means kilograms, any other pounds. */
  unit: string;
  /** The whole part and the tenths chosen at first. Later values change nothing. */
  highValue: number | string;
  lowValue: number | string;
  /** Called for each row that a list turns to, with the texts of both. */
  sureFunc: (high: string, low: string) => void;
}

/** Two lists to snap a weight from, as a part of a page. */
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
