import { StyleSheet, View } from 'react-native';
import { _onNumberWithCommas } from '../../platform/texts';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface RowProps {
  row: string;
  isChosen: boolean;
}

function AccentRow({ row, isChosen }: RowProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const color = isChosen ? colorTheme.accentColor : colorTheme.tabNavTitleCommonChooseColor;
  return (
    <Text style={[isChosen ? textTheme.pickerTitle : textTheme.pickerCommonTitle, { color }]}>{row}</Text>
  );
}

function NativeRow({ row, isChosen }: RowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const style = isChosen ? textTheme.pickerTitle : textTheme.pickerCommonTitle;
  return <Text style={[style, { fontSize: isChosen ? 26 : 22 }]}>{row}</Text>;
}

/** A line to the left of each value makes the list look like a ruler. */
function RuledRow({ row, isChosen }: RowProps) {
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

/** The chosen row in the accent colour that the user has picked for the app. */
export const accentRow = (row: string, isChosen: boolean) => <AccentRow row={row} isChosen={isChosen} />;

export const ruledRow = (row: string, isChosen: boolean) => <RuledRow row={row} isChosen={isChosen} />;

/** Low rows, five at a time, as iPhones have them. */
export const nativeWheel = {
  rowHeight: 44,
  visibleRows: 5,
  renderRow: (row: string, isChosen: boolean) => <NativeRow row={row} isChosen={isChosen} />,
};

const styles = StyleSheet.create({
  row: { width: '100%', alignItems: 'center' },
  mark: { position: 'absolute', left: 20, top: '50%', height: 2, borderRadius: 1 },
});
