import { View } from 'react-native';
import { PanGestureHandler, State } from 'react-native-gesture-handler';
import type { DragAreaProps } from './dragAreaProps';

/** Takes a finger that rests on it for a while, and follows it from then on. */
export function DragArea({ holdMs, isEnabled, onLift, onDrag, onDrop, style, children }: DragAreaProps) {
  return (
    <PanGestureHandler
      enabled={isEnabled}
      activateAfterLongPress={holdMs}
      // A handle has to be quicker than the page, which would scroll.
      minDist={holdMs === 0 ? 1 : undefined}
      onGestureEvent={({ nativeEvent }) => onDrag(nativeEvent.translationY, nativeEvent.absoluteY)}
      onHandlerStateChange={({ nativeEvent: { state, oldState } }) => {
        if (state === State.ACTIVE) onLift();
        else if (oldState === State.ACTIVE) onDrop();
      }}
    >
      <View style={style}>{children}</View>
    </PanGestureHandler>
  );
}
