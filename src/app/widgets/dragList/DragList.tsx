import { type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useScreenModel } from '../../context/useScreenModel';
import { ScrollParentContext } from '../ScrollArea';
import { DragModel } from './DragModel';
import { DragRow } from './DragRow';
import { getRowShift, moveItem } from './dragPositions';

interface DragListProps<Item> {
  items: readonly Item[];
  /** Returns a unique key for the item. */
  getKey: (item: Item) => string;
  /** Renders a row. Users can drag it by a `DragHandle` inside it, or after a long press elsewhere. */
  renderItem: (item: Item, index: number) => ReactNode;
  /**
   * Called when a row has been dropped in another position. The caller has to show the items in their new order at
   * once.
   */
  onMove: (items: Item[], fromIndex: number, toIndex: number) => void;
  /** Duration of the long press that starts a drag. */
  longPressMs?: number;
  /** False while the order can't be changed. */
  isEnabled?: boolean;
  /** Whether the rows are in a `ListCard`. They then have dividers, and the dragged row has its own background. */
  isInCard?: boolean;
  /** Style of each row. Use padding for space between rows. */
  rowStyle?: StyleProp<ViewStyle>;
}

/** Shows rows that the user can reorder. Inside a `Page`, the screen scrolls when a row is held at an edge. */
export function DragList<Item>(props: DragListProps<Item>) {
  const {
    items,
    getKey,
    renderItem,
    onMove,
    longPressMs = 250,
    isEnabled = true,
    isInCard = false,
    rowStyle,
  } = props;
  const scrollParent = useContext(ScrollParentContext);
  const [model, state] = useScreenModel(() => new DragModel());
  const heightsByKey = useRef(new Map<string, number>());

  const keys = items.map(getKey);
  const orderKey = keys.join('\n');
  const getRowHeights = () => keys.map((key) => heightsByKey.current.get(key) ?? 0);
  useLayoutEffect(() => {
    model.listInfo = {
      orderKey,
      getHeights: getRowHeights,
      scrollParent,
      onMove: (fromIndex, toIndex) => onMove(moveItem(items, fromIndex, toIndex), fromIndex, toIndex),
    };
  });

  const move = state.move?.orderKey === orderKey ? state.move : undefined;
  return (
    <View>
      {items.map((item, index) => {
        const isMovingRow = move?.fromIndex === index;
        return (
          <DragRow
            key={keys[index]}
            model={model}
            index={index}
            positionLabel={`${(isMovingRow ? move.toIndex : index) + 1}/${items.length}`}
            isEnabled={isEnabled}
            longPressMs={longPressMs}
            orderKey={orderKey}
            isMoving={isMovingRow}
            isInCard={isInCard}
            shiftY={move ? getRowShift(getRowHeights(), index, move.fromIndex, move.toIndex) : 0}
            dragDistance={isMovingRow ? move.distance : undefined}
            onHeightChange={(height) => heightsByKey.current.set(keys[index] as string, height)}
            style={rowStyle}
          >
            {renderItem(item, index)}
          </DragRow>
        );
      })}
    </View>
  );
}
