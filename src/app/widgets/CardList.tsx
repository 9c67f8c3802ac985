import type { ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';

interface CardListProps<Item> {
  items: readonly Item[];
  /** Two rows may well give the same. */
  getKey: (item: Item) => string;
  renderRow: (item: Item) => ReactElement;
}

/** A `ListCard` for more rows than one would draw at once. It scrolls by itself. */
export function CardList<Item>({ items, getKey, renderRow }: CardListProps<Item>) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const card = { backgroundColor: colorTheme.flatListItemBackGroundColor };
  const divider = { backgroundColor: colorTheme.flatListItemDividerColor };
  return (
    <FlatList
      data={items}
      keyExtractor={(item, index) => `${getKey(item)} ${index}`}
      renderItem={({ item }) => renderRow(item)}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      // Each drawing of the list draws all rows that it holds: of a long one those near the screen, of a short one all.
      initialNumToRender={40}
      windowSize={5}
      // Not a function made here: each drawing would take all of them out and put new ones in.
      ItemSeparatorComponent={<View style={[styles.divider, divider]} />}
      contentContainerStyle={[styles.card, card]}
    />
  );
}

const styles = StyleSheet.create({
  card: { marginVertical: 16, marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  divider: { height: 1, marginHorizontal: 20 },
});
