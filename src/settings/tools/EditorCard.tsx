/*
 * Draws a pressable card with a title, a divider, and a row that holds the current value and an
 * icon. It keeps no state of its own: the caller passes the value and decides in `onPress` what
 * happens.
 */
import type { ReactNode } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { Text } from '../../app/widgets/Text';

interface EditorCardProps {
  title: string;
  value?: string;
  /** Shown instead of `value`. */
  children?: ReactNode;
  onPress: () => void;
}

/** Shows one field of an editor: its name, a line, and the current value below it. */
export function EditorCard({ title, value, children, onPress }: EditorCardProps) {
  const { colorTheme, imageTheme, textTheme } = useDynamicsContext().theme.theme;
  const { rowTextStyle } = useReadingDirection();
  // The fallback below uses `??`, so only null or undefined `children` make the card show `value`.
  // `false` or an empty string counts as content and leaves the row blank.
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: colorTheme.flatListItemBackGroundColor },
        pressed && styles.pressed,
      ]}
    >
      <Text style={[textTheme.flatListItemSectionTitle, rowTextStyle]}>{title}</Text>
      <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
      <View style={styles.value}>
        <View style={styles.text}>
          {children ?? <Text style={[textTheme.flatListItemTitle, rowTextStyle]}>{value}</Text>}
        </View>
        <Image source={imageTheme.flatListItemRightSettingIcon1} style={styles.arrow} />
      </View>
    </Pressable>
  );
}

/**
 * `text` takes the width that the arrow leaves, which keeps the arrow at the end of the row.
 * `minHeight` keeps the row from collapsing when the value is empty.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20 },
  pressed: { opacity: 0.6 },
  divider: { height: 1, marginVertical: 12 },
  value: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 12 },
  text: { flex: 1 },
  arrow: { width: 24, height: 24 },
});
