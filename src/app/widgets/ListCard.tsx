import { Children, Fragment, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';

interface ListCardProps {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Rows in one rounded card, with a thin line between each two. */
export function ListCard({ style, children }: ListCardProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const divider = <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />;
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }, style]}>
      {Children.toArray(children).map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows inside carry keys of their own
        <Fragment key={index}>
          {index > 0 && divider}
          {row}
        </Fragment>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  divider: { height: 1, marginHorizontal: 20 },
});
