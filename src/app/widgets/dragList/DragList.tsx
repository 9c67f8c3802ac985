import { type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useScreenModel } from '../../context/useScreenModel';
import { SurroundingsContext } from '../ScrollArea';
import { DragModel } from './DragModel';
import { DragRow } from './DragRow';
import { moved, shiftOf } from './places';

interface DragListProps<Item> {
  items: readonly Item[];
  /** Tells the items apart. */
  keyOf: (item: Item) => string;
  /** Draws a row. A `DragHandle` in it can be dragged at once, and by keys; the rest after a long press. */
  renderItem: (item: Item, index: number) => ReactNode;
  /** Called after a drop at another place. The caller shows the items in their new order at once. */
  onMove: (items: Item[], from: number, to: number) => void;
  /** How long a finger rests on a row before it lifts it. */
  holdMs?: number;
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
    keyOf,
    renderItem,
    onMove,
    holdMs = 250,
    isEnabled = true,
    isInCard = false,
    rowStyle,
  } = props;
  const surroundings = useContext(SurroundingsContext);
  const [model, state] = useScreenModel(() => new DragModel());
  const heights = useRef(new Map<string, number>());

  const keys = items.map(keyOf);
  const order = keys.join('\n');
  const rowHeights = () => keys.map((key) => heights.current.get(key) ?? 0);
  useLayoutEffect(() => {
    model.rows = {
      order,
      heights: rowHeights,
      surroundings,
      onMove: (from, to) => onMove(moved(items, from, to), from, to),
    };
  });

  const move = state.move?.order === order ? state.move : undefined;
  return (
    <View>
      {items.map((item, index) => {
        const isMoved = move?.from === index;
        return (
          <DragRow
            key={keys[index]}
            model={model}
            index={index}
            position={`${(isMoved ? move.to : index) + 1}/${items.length}`}
            isEnabled={isEnabled}
            holdMs={holdMs}
            order={order}
            isMoved={isMoved}
            isInCard={isInCard}
            shift={move ? shiftOf(rowHeights(), index, move.from, move.to) : 0}
            distance={isMoved ? move.distance : undefined}
            onHeight={(height) => heights.current.set(keys[index] as string, height)}
            style={rowStyle}
          >
            {renderItem(item, index)}
          </DragRow>
        );
      })}
    </View>
  );
}
