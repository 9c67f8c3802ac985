/*
 * Creates the component without rendering it and calls its state handler with an event that goes
 * from active to ended, as when the finger is lifted. The limit itself isn't enough, and a long
 * drag upwards isn't reported either.
 */
import { State } from 'react-native-gesture-handler';
import { DragVerticalView } from './DragVerticalView';

function releaseAfterDrag(translationY: number) {
  const starMoveCallback = jest.fn();
  const view = new DragVerticalView({ enableDrag: true, starMoveCallback });
  const event = { nativeEvent: { oldState: State.ACTIVE, state: State.END, translationY } };
  view._onPanHandlerStateChange(event as Parameters<typeof view._onPanHandlerStateChange>[0]);
  return starMoveCallback.mock.calls;
}

test("a sheet closes only when it's dragged down by more than 150", () => {
  expect(releaseAfterDrag(150)).toEqual([]);
  expect(releaseAfterDrag(151)).toEqual([[151]]);
  expect(releaseAfterDrag(-400)).toEqual([]);
});
