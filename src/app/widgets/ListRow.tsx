import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { useReadingDirection } from '../context/useReadingDirection';
import { Switch } from './Switch';
import { Text } from './Text';

export interface ListRowProps {
  title: string;
  /** Whether the title is only a prompt, because the user hasn't selected anything yet. */
  isPlaceholder?: boolean;
  subtitle?: string;
  icon?: ImageSourcePropType;
  /** Defaults to 24. Set it for icons designed at a larger size. */
  iconSize?: number;
  /** Current value of the setting. It's shown on the right. */
  value?: string;
  /** Replaces the arrow shown on tappable rows, e.g. with an icon or a check mark. Null shows nothing. */
  rightElement?: ReactNode;
  onPress?: () => void;
  /** A handle for dragging the row. It's shown next to the tappable part. */
  dragHandle?: ReactNode;
  disabled?: boolean;
  /** Whether the rows below are visible. For a row that shows or hides them. */
  isExpanded?: boolean;
}

/** Shows a row of a list: its title, its current value, and an arrow if it can be tapped. */
export function ListRow({
  onPress,
  dragHandle,
  disabled,
  rightElement,
  isExpanded,
  ...contentProps
}: ListRowProps) {
  const rowStyle = [styles.row, disabled && styles.disabled];
  if (!onPress) {
    return (
      <View style={rowStyle}>
        <RowContent {...contentProps} rightElement={rightElement} />
      </View>
    );
  }
  const button = (
    <Pressable
      accessibilityRole="button"
      aria-expanded={isExpanded}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        rowStyle,
        dragHandle !== undefined && styles.rowWithHandle,
        pressed && styles.pressed,
      ]}
    >
      <RowContent {...contentProps} rightElement={rightElement === undefined ? <Arrow /> : rightElement} />
    </Pressable>
  );
  if (!dragHandle) return button;
  return (
    <View style={styles.draggableRow}>
      {button}
      {dragHandle}
    </View>
  );
}

interface SwitchRowProps extends Pick<ListRowProps, 'title' | 'subtitle' | 'icon' | 'disabled'> {
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  /** Whether a tap anywhere on the row changes the switch. By default, only the switch itself can be tapped. */
  isRowTappable?: boolean;
}

export function SwitchRow({ isOn, onChange, isRowTappable, ...rowProps }: SwitchRowProps) {
  const { title, disabled } = rowProps;
  const listRow = (
    <ListRow
      {...rowProps}
      rightElement={
        <Switch accessibilityLabel={title} value={isOn} onValueChange={onChange} disabled={disabled} />
      }
    />
  );
  if (!isRowTappable) return listRow;
  return (
    <Pressable accessible={false} tabIndex={-1} disabled={disabled} onPress={() => onChange(!isOn)}>
      {listRow}
    </Pressable>
  );
}

interface OptionRowProps extends Pick<ListRowProps, 'title' | 'subtitle' | 'icon' | 'iconSize' | 'disabled'> {
  isSelected: boolean;
  /** Whether several options can be selected at once. */
  isMultiSelect?: boolean;
  /** Whether to show a round mark. By default, only options that exclude each other have one. */
  isRound?: boolean;
  onPress: () => void;
}

/** Shows an option with a mark that tells whether it's selected. */
export function OptionRow(props: OptionRowProps) {
  const { isSelected, isMultiSelect, isRound = !isMultiSelect, onPress, disabled, ...contentProps } = props;
  const { imageTheme } = useDynamicsContext().theme.theme;
  const [selectedIcon, unselectedIcon] = isRound
    ? [imageTheme.flatListItemSelectedRoundIcon, imageTheme.flatListItemUnSelectedRoundIcon]
    : [imageTheme.flatListItemSelectedSquareIcon, imageTheme.flatListItemUnSelectedSquareIcon];
  return (
    <Pressable
      accessibilityRole={isMultiSelect ? 'checkbox' : 'radio'}
      aria-checked={isSelected}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, disabled && styles.disabled, pressed && styles.pressed]}
    >
      <RowContent
        {...contentProps}
        rightElement={
          <Image source={isSelected ? selectedIcon : unselectedIcon} style={styles.selectionIcon} />
        }
      />
    </Pressable>
  );
}

function RowContent(props: Omit<ListRowProps, 'onPress' | 'dragHandle' | 'disabled' | 'isExpanded'>) {
  const { title, isPlaceholder, subtitle, icon, iconSize = 24, value, rightElement } = props;
  const { textTheme, colorTheme } = useDynamicsContext().theme.theme;
  const { rowTextStyle } = useReadingDirection();
  // The style's own colour is too faint for texts that users have to read.
  const colorStyle = { color: colorTheme.placeholderTextColorColor };
  return (
    <>
      {icon && <Image source={icon} style={{ width: iconSize, height: iconSize }} />}
      <View style={styles.texts}>
        <Text style={[textTheme.flatListItemTitle, isPlaceholder && colorStyle, rowTextStyle]}>{title}</Text>
        {subtitle ? (
          <Text style={[textTheme.flatListItemSubTitle, colorStyle, rowTextStyle]}>{subtitle}</Text>
        ) : null}
      </View>
      {value ? <Text style={[textTheme.flatListItemRightTitle, styles.value]}>{value}</Text> : null}
      {rightElement}
    </>
  );
}

function Arrow() {
  const { imageTheme } = useDynamicsContext().theme.theme;
  return <Image source={imageTheme.flatListItemRightExpandIcon} style={styles.icon} />;
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    paddingVertical: 12,
    paddingHorizontal: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  draggableRow: { flexDirection: 'row', alignItems: 'center', paddingRight: 20 },
  rowWithHandle: { flex: 1, paddingRight: 12 },
  icon: { width: 24, height: 24 },
  selectionIcon: { width: 20, height: 20 },
  texts: { flex: 1, gap: 4 },
  value: { maxWidth: '45%', textAlign: 'right' },
  disabled: { opacity: 0.4 },
  pressed: { opacity: 0.6 },
});
