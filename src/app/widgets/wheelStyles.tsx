/*
 * Draws the rows of a wheel in three looks. The exported functions are plain ones that turn a
 * row's text and selection into an element, while the hook that reads the theme runs inside the
 * row components, as React requires. The rows keep no state: the caller decides which one is
 * selected.
 */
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
  // Comes last in the style array below, so it overrides a colour in the theme's text style.
  const color = isSelected ? colorTheme.accentColor : colorTheme.tabNavTitleCommonChooseColor;
  return (
    <Text style={[isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle, { color }]}>{row}</Text>
  );
}

function IosRow({ row, isSelected }: RowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const style = isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle;
  // The size follows the theme's style in the array and therefore replaces its font size.
  return <Text style={[style, { fontSize: isSelected ? 26 : 22 }]}>{row}</Text>;
}

/** Shows a line to the left of each value, so that the wheel looks like a ruler. */
function RuledRow({ row, isSelected }: RowProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // Only length and colour depend on the selection. The line is positioned absolutely, so growing
  // from 20 to 40 doesn't shift the centred value.
  const rulerLineStyle = isSelected
    ? { width: 40, backgroundColor: colorTheme.accentColor }
    : { width: 20, backgroundColor: colorTheme.tabNavTitleCommonChooseColor };
  return (
    <View style={styles.row}>
      <View style={[styles.rulerLine, rulerLineStyle]} />
      <Text style={isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle}>
        {_onNumberWithCommas(row)}
      </Text>
    </View>
  );
}

/** Shows the selected row in the user's accent colour. */
export const renderAccentRow = (row: string, isSelected: boolean) => (
  <AccentRow row={row} isSelected={isSelected} />
);

export const renderRuledRow = (row: string, isSelected: boolean) => (
  <RuledRow row={row} isSelected={isSelected} />
);

/** Five low rows, as in the standard pickers on iPhones. */
export const iosWheelStyle = {
  rowHeight: 44,
  visibleRows: 5,
  renderRow: (row: string, isSelected: boolean) => <IosRow row={row} isSelected={isSelected} />,
};

const styles = StyleSheet.create({
  row: { width: '100%', alignItems: 'center' },
  rulerLine: { position: 'absolute', left: 20, top: '50%', height: 2, borderRadius: 1 },
});
