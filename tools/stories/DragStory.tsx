/*
 * Keeps the order of 16 sample rows in its state and gives it to the drag list. After a move, the
 * list reports the new order, which the story stores and passes back, and a toast names the two
 * positions.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { DragHandle } from '../../src/app/widgets/dragList/DragHandle';
import { DragList } from '../../src/app/widgets/dragList/DragList';
import { ListCard } from '../../src/app/widgets/ListCard';
import { ListRow } from '../../src/app/widgets/ListRow';
import { Page } from '../../src/app/widgets/Page';
import { toastShort } from '../../src/app/widgets/toast';

/**
 * The ids start at 1 and serve as stable keys while the order changes. The indexes 2, 7 and 12
 * leave a remainder of 2, so the rows 3, 8 and 13 get a subtitle and are higher.
 */
const initialItems = Array.from({ length: 16 }, (_, index) => ({
  id: index + 1,
  hasSubtitle: index % 5 === 2,
}));

/** A sortable list that is longer than the screen, with rows of two heights. */
export function DragStory() {
  const { strings } = useDynamicsContext().language;
  const [items, setItems] = useState(initialItems);
  return (
    <View style={StyleSheet.absoluteFill}>
      <Page hasHeader={false}>
        <DragList
          items={items}
          getKey={({ id }) => String(id)}
          onMove={(newItems, fromIndex, toIndex) => {
            setItems(newItems);
            // The indexes start at 0 but the toast counts from 1, so a move from index 0 to 2
            // shows "1 → 3".
            toastShort(`${fromIndex + 1} → ${toIndex + 1}`);
          }}
          rowStyle={{ paddingBottom: 8 }}
          renderItem={({ id, hasSubtitle }) => (
            <ListCard>
              <ListRow
                title={`Sport ${id}`}
                subtitle={hasSubtitle ? strings('managerTip') : undefined}
                rightElement={<DragHandle label={`Sport ${id}`} />}
                onPress={() => toastShort(`Sport ${id}`)}
              />
            </ListCard>
          )}
        />
      </Page>
    </View>
  );
}
