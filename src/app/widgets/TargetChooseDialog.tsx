import { StyleSheet, View } from 'react-native';
import { DataCache } from '../../platform/DataCache';
import { _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { height } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';
import { DataType, feetRows, inchRows, targetRows } from './targetRows';
import { WheelGroup } from './WheelGroup';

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
const layout = { rowHeight: 70, visibleRows: height < 600 ? 3 : 5 };

/** A list to snap a height or a goal from, as a part of a page. */
export function TargetChooseDialog({ type, unit, currentValue, sureFunc }: TargetChooseDialogProps) {
  const { strings } = useDynamicsContext().language;
  if (type === DataType.DATA_HEIGHT && unit !== strings('firstTime_page_cm')) {
    const [feet, inches] = UnitConvertTool._onConvertInToFt(currentValue);
    const choose = (feetText: string, inchText: string) =>
      sureFunc(UnitConvertTool._onConvertFtToIn(feetText) + Number(inchText), unit);
    return (
      <WheelGroup
        {...layout}
        hasSeparateBands
        wheels={[
          { rows: feetRows, start: feet, unit: strings('ft') },
          { rows: inchRows, start: inches, unit },
        ]}
        onTurn={choose}
        onChoose={choose}
      />
    );
  }
  const choose = (value: string) => sureFunc(value, unit);
  const rows = targetRows(type, DataCache.getInstance().unitProps.lengthUnitType);
  return (
    <WheelGroup
      {...layout}
      wheels={[{ rows, start: currentValue, unit }]}
      renderRow={ruledRow}
      onTurn={choose}
      onChoose={choose}
    />
  );
}

const ruledRow = (row: string, isChosen: boolean) => <RuledRow row={row} isChosen={isChosen} />;

/** A line to the left of each value makes the list look like a ruler. */
function RuledRow({ row, isChosen }: { row: string; isChosen: boolean }) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const mark = isChosen
    ? { width: 40, backgroundColor: colorTheme.accentColor }
    : { width: 20, backgroundColor: colorTheme.tabNavTitleCommonChooseColor };
  return (
    <View style={styles.row}>
      <View style={[styles.mark, mark]} />
      <Text style={isChosen ? textTheme.pickerTitle : textTheme.pickerCommonTitle}>
        {_onNumberWithCommas(row)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { width: '100%', alignItems: 'center' },
  mark: { position: 'absolute', left: 20, top: '50%', height: 2, borderRadius: 1 },
});
