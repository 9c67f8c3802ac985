/*
 * Shows a list of swipeable rows whose texts are the only data. A press copies a row's text to the
 * line below the list, and a deletion filters that text out of the state, so the row disappears
 * with the next render.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { SwipeGroup } from '../../src/app/widgets/SwipeGroup';
import { SwipeRow } from '../../src/app/widgets/SwipeRow';
import { Switch } from '../../src/app/widgets/Switch';
import { Text } from '../../src/app/widgets/Text';

/** Rows that can be swiped to delete them. The last one always shows its delete button instead. */
export function SwipeStory() {
  const { textTheme } = useDynamicsContext().theme.theme;
  // The initializer runs only for the first render, so the rows keep sharing one group when a
  // press or a deletion renders them again.
  const [swipeGroup] = useState(() => new SwipeGroup());
  // Each text is also the key and the name of its row, so the texts must differ.
  const [items, setItems] = useState([
    'On my way',
    'Call you later',
    'A longer answer that needs two lines',
    'OK',
  ]);
  const [pressedItem, setPressedItem] = useState('');
  return (
    <View style={{ marginHorizontal: -20, gap: 12 }}>
      {items.map((item) => (
        <SwipeRow
          key={item}
          itemName={item}
          swipeGroup={swipeGroup}
          isDeleteButtonVisible={item === 'OK'}
          right={item === 'OK' && <Switch value />}
          onPress={() => setPressedItem(item)}
          onDelete={() => setItems(items.filter((other) => other !== item))}
        >
          <Text style={textTheme.flatListItemTitle}>{item}</Text>
        </SwipeRow>
      ))}
      <Text style={[textTheme.textTitle1, { marginHorizontal: 20 }]}>{`Pressed: ${pressedItem}`}</Text>
    </View>
  );
}
