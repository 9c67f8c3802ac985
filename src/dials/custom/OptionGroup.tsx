/*
 * Lays out a title above a horizontally scrolling row and gives the row the role of a radio group,
 * labelled with the title. The options passed as children are expected to have the radio role
 * themselves.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { HorizontalScroll } from '../../app/widgets/HorizontalScroll';
import { Text } from '../../app/widgets/Text';

/** Shows a title and options in a row, which scrolls if needed. */
export function OptionGroup({ title, gap, children }: { title: string; gap: number; children: ReactNode }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={styles.container}>
      <Text style={[textTheme.textTitle15, styles.title]}>{title}</Text>
      <HorizontalScroll
        accessibilityRole="radiogroup"
        accessibilityLabel={title}
        contentContainerStyle={[styles.row, { gap }]}
      >
        {children}
      </HorizontalScroll>
    </View>
  );
}

/**
 * The row's padding belongs to the scrolled content, so the first option starts in line with the
 * title.
 */
const styles = StyleSheet.create({
  container: { gap: 16 },
  title: { marginHorizontal: 24 },
  row: { paddingHorizontal: 24 },
});
