/*
 * Shows a handle that moves its row by touch, mouse, keyboard or screen reader. All of them act on
 * the list's shared model, which comes from the row's context together with the row's index. A
 * drag goes through `startDrag`, `updateDrag` and `dropRow`, whereas keys and screen readers move
 * the row step by step with `moveByKey`.
 */
import { useContext } from 'react';
import { Image, type ImageSourcePropType, StyleSheet, View, type ViewProps } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { isBrowser } from '../isBrowser';
import { DragArea } from './DragArea';
import { DragRowContext } from './DragRow';

interface DragHandleProps {
  /** Describes the row for screen readers. */
  label: string;
  /**
   * Without it, the handle shows the icon of the current theme.
   */
  image?: ImageSourcePropType;
}

/** Lets the user drag its row without a long press. The arrow keys also move the row, and Escape moves it back. */
export function DragHandle({ label, image }: DragHandleProps) {
  const { flatListItemRightWidgetIcon } = useDynamicsContext().theme.theme.imageTheme;
  const rowInfo = useContext(DragRowContext);
  if (!rowInfo) throw new Error('A DragHandle must be inside a row of a DragList.');
  const { model, index, positionLabel, isEnabled } = rowInfo;

  const handleKeyDown = (event: KeyboardEvent) => {
    // Enter and Escape matter only during a move. Otherwise they are left to the browser and the
    // surrounding elements.
    const isRowMoving = model.state.move !== undefined;
    if (event.key === 'ArrowUp') model.moveByKey(index, -1);
    else if (event.key === 'ArrowDown') model.moveByKey(index, 1);
    else if (event.key === 'Enter' && isRowMoving) model.dropRow();
    else if (event.key === 'Escape' && isRowMoving) model.cancelDrag();
    else return;
    // Reached only for keys that were used here. Without this, the arrow keys would also scroll
    // the page, and outer elements would react to the same key.
    event.preventDefault();
    event.stopPropagation();
  };
  // Added only in a browser, and only while the row can be moved.
  const keyboardProps = {
    tabIndex: 0,
    onKeyDown: handleKeyDown,
    // Leaving the handle ends a move by keyboard, because its keys no longer arrive here without
    // the focus.
    onBlur: () => model.dropRow(),
  } as unknown as ViewProps;
  return (
    <DragArea
      longPressMs={0}
      isEnabled={isEnabled}
      onDragStart={() => model.startDrag(index)}
      onDrag={(distance, y) => model.updateDrag(distance, y)}
      onDragEnd={() => model.dropRow()}
    >
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        aria-valuetext={positionLabel}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) =>
          model.moveByKey(index, nativeEvent.actionName === 'increment' ? 1 : -1)
        }
        // Handles the touch here. Otherwise the row would look pressed.
        onStartShouldSetResponder={() => true}
        style={styles.handle}
        {...(isBrowser && isEnabled && keyboardProps)}
      >
        <Image source={image ?? flatListItemRightWidgetIcon} style={styles.image} />
      </View>
    </DragArea>
  );
}

const styles = StyleSheet.create({
  handle: {
    width: 44,
    height: 44,
    marginVertical: -10,
    marginRight: -10,
    alignItems: 'center',
    justifyContent: 'center',
  },
  image: { width: 24, height: 24 },
});
