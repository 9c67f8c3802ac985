import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { useReadingDirection } from '../context/useReadingDirection';
import { Switch } from './Switch';
import { Text } from './Text';

export interface ListRowProps {
  title: string;
  /** The title only says what to choose. */
  isUnanswered?: boolean;
  subtitle?: string;
  icon?: ImageSourcePropType;
  /** 24, unless the picture was drawn for more. */
  iconSize?: number;
  /** The setting's present value, at the right. */
  value?: string;
  /** In place of the arrow of a row that can be tapped: a picture, a mark, or null for nothing. */
  right?: ReactNode;
  onPress?: () => void;
  /** Beside a row that can be tapped, to drag it by. */
  handle?: ReactNode;
  disabled?: boolean;
  /** For a row that shows or hides what follows it. */
  isExpanded?: boolean;
}

/** One line of a list: what it is, how it is set, and where a tap leads. */
export function ListRow({ onPress, handle, disabled, right, isExpanded, ...content }: ListRowProps) {
  const look = [styles.row, disabled && styles.disabled];
  if (!onPress) {
    return (
      <View style={look}>
        <RowContent {...content} right={right} />
      </View>
    );
  }
  const button = (
    <Pressable
      accessibilityRole="button"
      aria-expanded={isExpanded}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [look, handle !== undefined && styles.besideHandle, pressed && styles.pressed]}
    >
      <RowContent {...content} right={right === undefined ? <Arrow /> : right} />
    </Pressable>
  );
  if (!handle) return button;
  return (
    <View style={styles.withHandle}>
      {button}
      {handle}
    </View>
  );
}

interface SwitchRowProps extends Pick<ListRowProps, 'title' | 'subtitle' | 'icon' | 'disabled'> {
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  /** A tap anywhere is one on the switch, which alone takes it otherwise. */
  isTappable?: boolean;
}

/** A setting that is on or off. */
export function SwitchRow({ isOn, onChange, isTappable, ...row }: SwitchRowProps) {
  const { title, disabled } = row;
  const content = (
    <ListRow
      {...row}
      right={<Switch accessibilityLabel={title} value={isOn} onValueChange={onChange} disabled={disabled} />}
    />
  );
  if (!isTappable) return content;
  return (
    <Pressable accessible={false} tabIndex={-1} disabled={disabled} onPress={() => onChange(!isOn)}>
      {content}
    </Pressable>
  );
}

interface ChoiceRowProps extends Pick<ListRowProps, 'title' | 'subtitle' | 'icon' | 'iconSize' | 'disabled'> {
  isChosen: boolean;
  /** Whether others can be chosen beside it. */
  isOneOfSeveral?: boolean;
  /** A round mark, also where others can be chosen. */
  isRound?: boolean;
  onPress: () => void;
}

/** One of the answers that a list offers, with a mark at its end. */
export function ChoiceRow(props: ChoiceRowProps) {
  const { isChosen, isOneOfSeveral, isRound = !isOneOfSeveral, onPress, disabled, ...content } = props;
  const { imageTheme } = useDynamicsContext().theme.theme;
  const [chosen, notChosen] = isRound
    ? [imageTheme.flatListItemSelectedRoundIcon, imageTheme.flatListItemUnSelectedRoundIcon]
    : [imageTheme.flatListItemSelectedSquareIcon, imageTheme.flatListItemUnSelectedSquareIcon];
  return (
    <Pressable
      accessibilityRole={isOneOfSeveral ? 'checkbox' : 'radio'}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, disabled && styles.disabled, pressed && styles.pressed]}
    >
      <RowContent {...content} right={<Image source={isChosen ? chosen : notChosen} style={styles.mark} />} />
    </Pressable>
  );
}

function RowContent(props: Omit<ListRowProps, 'onPress' | 'handle' | 'disabled' | 'isExpanded'>) {
  const { title, isUnanswered, subtitle, icon, iconSize = 24, value, right } = props;
  const { textTheme, colorTheme } = useDynamicsContext().theme.theme;
  const { lineStyle } = useReadingDirection();
  // The style's own colour is too faint for a sentence that has to be read.
  const faint = { color: colorTheme.placeholderTextColorColor };
  return (
    <>
      {icon && <Image source={icon} style={{ width: iconSize, height: iconSize }} />}
      <View style={styles.texts}>
        <Text style={[textTheme.flatListItemTitle, isUnanswered && faint, lineStyle]}>{title}</Text>
        {subtitle ? <Text style={[textTheme.flatListItemSubTitle, faint, lineStyle]}>{subtitle}</Text> : null}
      </View>
      {value ? <Text style={[textTheme.flatListItemRightTitle, styles.value]}>{value}</Text> : null}
      {right}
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
  withHandle: { flexDirection: 'row', alignItems: 'center', paddingRight: 20 },
  besideHandle: { flex: 1, paddingRight: 12 },
  icon: { width: 24, height: 24 },
  mark: { width: 20, height: 20 },
  texts: { flex: 1, gap: 4 },
  value: { maxWidth: '45%', textAlign: 'right' },
  disabled: { opacity: 0.4 },
  pressed: { opacity: 0.6 },
});
