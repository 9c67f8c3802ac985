import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

export interface ListRowProps {
  title: string;
  subtitle?: string;
  icon?: ImageSourcePropType;
  /** The setting's present value, at the right. */
  value?: string;
  /** In place of the arrow of a row that can be tapped: a switch, a mark, or null for nothing. */
  right?: ReactNode;
  onPress?: () => void;
  disabled?: boolean;
}

/** One line of a list: what it is, how it is set, and where a tap leads. */
export function ListRow({ title, subtitle, icon, value, right, onPress, disabled }: ListRowProps) {
  const { textTheme, imageTheme, colorTheme } = useDynamicsContext().theme.theme;
  // The style's own colour is too faint for a sentence that has to be read.
  const subtitleColor = { color: colorTheme.placeholderTextColorColor };
  const arrow = onPress && <Image source={imageTheme.flatListItemRightExpandIcon} style={styles.icon} />;
  return (
    <Pressable
      accessibilityRole={onPress && 'button'}
      disabled={disabled || !onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.row, disabled && styles.disabled, pressed && styles.pressed]}
    >
      {icon && <Image source={icon} style={styles.icon} />}
      <View style={styles.texts}>
        <Text style={textTheme.flatListItemTitle}>{title}</Text>
        {subtitle ? <Text style={[textTheme.flatListItemSubTitle, subtitleColor]}>{subtitle}</Text> : null}
      </View>
      {value ? <Text style={[textTheme.flatListItemRightTitle, styles.value]}>{value}</Text> : null}
      {right === undefined ? arrow : right}
    </Pressable>
  );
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
  icon: { width: 24, height: 24 },
  texts: { flex: 1, gap: 4 },
  value: { maxWidth: '45%', textAlign: 'right' },
  disabled: { opacity: 0.4 },
  pressed: { opacity: 0.6 },
});
