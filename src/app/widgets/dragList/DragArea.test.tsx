/*
 * Checks how the phone's drag area turns gesture events into drag callbacks. A mock replaces the
 * gesture handler and keeps the props it receives, so the test can call their handlers directly
 * with made-up events.
 */
import { render } from '@testing-library/react';
import { type PanGestureHandlerProps, State } from 'react-native-gesture-handler';

/**
 * Jest moves `jest.mock` above the imports, and lets its factory use outer variables only if their
 * names start with `mock`.
 */
let mockGesture: PanGestureHandlerProps = {};
jest.mock('react-native-gesture-handler', () => ({
  State: { BEGAN: 2, ACTIVE: 4, END: 5 },
  PanGestureHandler: (props: PanGestureHandlerProps) => {
    mockGesture = props;
    return props.children;
  },
}));

// The extension selects the component for phones. Without it, Jest would import `DragArea.web.tsx`.
const { DragArea } = jest.requireActual<typeof import('./DragArea')>('./DragArea.tsx');

it('reports the movement of the finger on a phone, from the long press until the finger is lifted', () => {
  const calls: unknown[] = [];
  render(
    <DragArea
      longPressMs={250}
      isEnabled
      onDragStart={() => calls.push('start')}
      onDrag={(distance, y) => calls.push([distance, y])}
      onDragEnd={() => calls.push('end')}
    >
      {null}
    </DragArea>,
  );
  // The component reads just these two states, so the rest of the event can be left out.
  const changeState = (oldState: State, state: State) =>
    mockGesture.onHandlerStateChange?.({ nativeEvent: { oldState, state } } as never);
  changeState(State.BEGAN, State.ACTIVE);
  mockGesture.onGestureEvent?.({ nativeEvent: { translationY: 30, absoluteY: 400 } } as never);
  changeState(State.ACTIVE, State.END);
  // The finger was lifted before the long press.
  changeState(State.BEGAN, State.END);
  // The last change adds nothing, because neither of its states is ACTIVE.
  expect(calls).toEqual(['start', [30, 400], 'end']);
  expect(mockGesture).toMatchObject({ enabled: true, activateAfterLongPress: 250 });
});
