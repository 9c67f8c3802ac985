import { useState } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { SwipeRow } from '../../src/app/widgets/SwipeRow';
import { SwipeRows } from '../../src/app/widgets/SwipeRows';
import { Switch } from '../../src/app/widgets/Switch';
import { Text } from '../../src/app/widgets/Text';

/** Rows to swipe away, and the last one with its button in sight. */
export function SwipeStory() {
  const { textTheme } = useDynamicsContext().theme.theme;
  const [rows] = useState(() => new SwipeRows());
  const [items, setItems] = useState([
    'On my way',
    'Call you later',
    'A longer answer that needs two lines',
    'OK',
  ]);
  const [pressed, setPressed] = useState('');
  return (
    <View style={{ marginHorizontal: -20, gap: 12 }}>
      {items.map((item) => (
        <SwipeRow
          key={item}
          name={item}
          rows={rows}
          isPlain={item === 'OK'}
          right={item === 'OK' && <Switch value />}
          onPress={() => setPressed(item)}
          onDelete={() => setItems(items.filter((other) => other !== item))}
        >
          <Text style={textTheme.flatListItemTitle}>{item}</Text>
        </SwipeRow>
      ))}
      <Text style={[textTheme.textTitle1, { marginHorizontal: 20 }]}>{`Pressed: ${pressed}`}</Text>
    </View>
  );
}
