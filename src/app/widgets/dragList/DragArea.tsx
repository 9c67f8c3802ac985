import { View } from 'react-native';
import { PanGestureHandler, State } from 'react-native-gesture-handler';
import type { DragAreaProps } from './dragAreaProps';

/** Starts a drag when the user presses its content for a while, and reports the finger's movement from then on. */
export function DragArea({
  longPressMs,
  isEnabled,
  onDragStart,
  onDrag,
  onDragEnd,
  style,
  children,
}: DragAreaProps) {
  return (
    <PanGestureHandler
      enabled={isEnabled}
      activateAfterLongPress={longPressMs}
      // A handle has to react before the screen starts to scroll.
      minDist={longPressMs === 0 ? 1 : undefined}
      onGestureEvent={({ nativeEvent }) => onDrag(nativeEvent.translationY, nativeEvent.absoluteY)}
      onHandlerStateChange={({ nativeEvent: { state, oldState } }) => {
        if (state === State.ACTIVE) onDragStart();
        else if (oldState === State.ACTIVE) onDragEnd();
      }}
    >
      <View style={style}>{children}</View>
    </PanGestureHandler>
  );
}
