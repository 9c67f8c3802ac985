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

/** The chosen row in the accent colour that the user has picked for the app. */
export const accentRow = (row: string, isChosen: boolean) => <AccentRow row={row} isChosen={isChosen} />;

/** Low rows, five at a time, as iPhones have them. */
export const nativeWheel = {
  rowHeight: 44,
  visibleRows: 5,
  renderRow: (row: string, isChosen: boolean) => <NativeRow row={row} isChosen={isChosen} />,
};
