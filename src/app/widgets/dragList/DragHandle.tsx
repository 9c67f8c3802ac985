import { useContext } from 'react';
import { Image, type ImageSourcePropType, StyleSheet, View, type ViewProps } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { isBrowser } from '../isBrowser';
import { DragArea } from './DragArea';
import { RowPlaceContext } from './DragRow';

interface DragHandleProps {
  /** What the row shows, for screen readers. */
  label: string;
  picture?: ImageSourcePropType;
}

/** Takes hold of its row at once. The arrow keys move the row as well; Escape puts it back. */
export function DragHandle({ label, picture }: DragHandleProps) {
  const { flatListItemRightWidgetIcon } = useDynamicsContext().theme.theme.imageTheme;
  const place = useContext(RowPlaceContext);
  if (!place) throw new Error('A DragHandle stands in a row of a DragList.');
  const { model, index, position, isEnabled } = place;

  const pressKey = (event: KeyboardEvent) => {
    const isMoving = model.state.move !== undefined;
    if (event.key === 'ArrowUp') model.step(index, -1);
    else if (event.key === 'ArrowDown') model.step(index, 1);
    else if (event.key === 'Enter' && isMoving) model.drop();
    else if (event.key === 'Escape' && isMoving) model.putBack();
    else return;
    event.preventDefault();
    event.stopPropagation();
  };
  const keys = { tabIndex: 0, onKeyDown: pressKey, onBlur: () => model.drop() } as unknown as ViewProps;
  return (
    <DragArea
      holdMs={0}
      isEnabled={isEnabled}
      onLift={() => model.lift(index)}
      onDrag={(distance, y) => model.drag(distance, y)}
      onDrop={() => model.drop()}
    >
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        aria-valuetext={position}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) =>
          model.step(index, nativeEvent.actionName === 'increment' ? 1 : -1)
        }
        // Takes the touch from the row, which would else look pressed.
        onStartShouldSetResponder={() => true}
        style={styles.handle}
        {...(isBrowser && isEnabled && keys)}
      >
        <Image source={picture ?? flatListItemRightWidgetIcon} style={styles.picture} />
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
  picture: { width: 24, height: 24 },
});
