import { StyleSheet, View } from 'react-native';
import { _onNumberWithCommas } from '../../platform/texts';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface RowProps {
  row: string;
  isSelected: boolean;
}

function AccentRow({ row, isSelected }: RowProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const color = isSelected ? colorTheme.accentColor : colorTheme.tabNavTitleCommonChooseColor;
  return (
    <Text style={[isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle, { color }]}>{row}</Text>
  );
}

function IosRow({ row, isSelected }: RowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const style = isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle;
  return <Text style={[style, { fontSize: isSelected ? 26 : 22 }]}>{row}</Text>;
}

/** A line to the left of each value makes the list look like a ruler. */
function RuledRow({ row, isSelected }: RowProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const rulerLine = isSelected
    ? { width: 40, backgroundColor: colorTheme.accentColor }
    : { width: 20, backgroundColor: colorTheme.tabNavTitleCommonChooseColor };
  return (
    <View style={styles.row}>
      <View style={[styles.rulerLine, rulerLine]} />
      <Text style={isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle}>
        {_onNumberWithCommas(row)}
      </Text>
    </View>
  );
}

/** The chosen row in the accent colour that the user has picked for the app. */
export const renderAccentRow = (row: string, isSelected: boolean) => (
  <AccentRow row={row} isSelected={isSelected} />
);

export const renderRuledRow = (row: string, isSelected: boolean) => (
  <RuledRow row={row} isSelected={isSelected} />
);

/** Low rows, five at a time, as iPhones have them. */
export const iosWheelStyle = {
  rowHeight: 44,
  visibleRows: 5,
  renderRow: (row: string, isSelected: boolean) => <IosRow row={row} isSelected={isSelected} />,
};

const styles = StyleSheet.create({
  row: { width: '100%', alignItems: 'center' },
  rulerLine: { position: 'absolute', left: 20, top: '50%', height: 2, borderRadius: 1 },
});
