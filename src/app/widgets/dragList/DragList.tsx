import { type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useScreenModel } from '../../context/useScreenModel';
import { ScrollParentContext } from '../ScrollArea';
import { DragModel } from './DragModel';
import { DragRow } from './DragRow';
import { getRowShift, moveItem } from './dragPositions';

interface DragListProps<Item> {
  items: readonly Item[];
  /** Tells the items apart. */
  getKey: (item: Item) => string;
  /** Draws a row. A `DragHandle` in it can be dragged at once, and by keys; the rest after a long press. */
  renderItem: (item: Item, index: number) => ReactNode;
  /** Called after a drop at another place. The caller shows the items in their new order at once. */
  onMove: (items: Item[], from: number, to: number) => void;
  /** How long a finger rests on a row before it lifts it. */
  longPressMs?: number;
  /** False while the order can't be changed. */
  isEnabled?: boolean;
  /** For plain rows in one `ListCard`: parts them by thin lines, and gives the lifted one a ground of its own. */
  isInCard?: boolean;
  /** Of each row. Padding keeps two rows apart. */
  rowStyle?: StyleProp<ViewStyle>;
}

/** Rows that the user puts in order. Within a `Page`, a row that is held at an edge scrolls it. */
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
    model.rows = {
      orderKey,
      getHeights: getRowHeights,
      scrollParent,
      onMove: (from, to) => onMove(moveItem(items, from, to), from, to),
    };
  });

  const move = state.move?.orderKey === orderKey ? state.move : undefined;
  return (
    <View>
      {items.map((item, index) => {
        const isMovedRow = move?.from === index;
        return (
          <DragRow
            key={keys[index]}
            model={model}
            index={index}
            positionLabel={`${(isMovedRow ? move.to : index) + 1}/${items.length}`}
            isEnabled={isEnabled}
            longPressMs={longPressMs}
            orderKey={orderKey}
            isMoved={isMovedRow}
            isInCard={isInCard}
            shiftY={move ? getRowShift(getRowHeights(), index, move.from, move.to) : 0}
            dragDistance={isMovedRow ? move.distance : undefined}
            onHeight={(height) => heightsByKey.current.set(keys[index] as string, height)}
            style={rowStyle}
          >
            {renderItem(item, index)}
          </DragRow>
        );
      })}
    </View>
  );
}
