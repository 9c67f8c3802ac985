import { View } from 'react-native';
import { PanGestureHandler, State } from 'react-native-gesture-handler';
import type { DragAreaProps } from './dragAreaProps';

/** Takes a finger that rests on it for a while, and follows it from then on. */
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
      // A handle has to be quicker than the page, which would scroll.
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
