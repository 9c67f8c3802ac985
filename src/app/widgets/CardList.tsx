import type { ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';

interface CardListProps<Item> {
  items: readonly Item[];
  /** Returns a key for the row. Several rows may have the same key. */
  getKey: (item: Item) => string;
  renderRow: (item: Item) => ReactElement;
}

/**
 * Shows rows in a card, like `ListCard`, but mounts only those near the screen if there are many. It scrolls by itself.
 */
export function CardList<Item>({ items, getKey, renderRow }: CardListProps<Item>) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const cardStyle = { backgroundColor: colorTheme.flatListItemBackGroundColor };
  const dividerStyle = { backgroundColor: colorTheme.flatListItemDividerColor };
  return (
    <FlatList
      data={items}
      keyExtractor={(item, index) => `${getKey(item)} ${index}`}
      renderItem={({ item }) => renderRow(item)}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      // The list renders all mounted rows each time. So long lists mount only the rows near the screen, and short lists
      // all of them.
      initialNumToRender={40}
      windowSize={5}
      // Pass an element. A function component created here would remount all dividers whenever the list renders.
      ItemSeparatorComponent={<View style={[styles.divider, dividerStyle]} />}
      contentContainerStyle={[styles.card, cardStyle]}
    />
  );
}

const styles = StyleSheet.create({
  card: { marginVertical: 16, marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  divider: { height: 1, marginHorizontal: 20 },
});
