/*
 * Feeds scroll offsets and touches to WheelTracker under fake timers, and checks which rows reach
 * `onSelect` and `onChange`. The fake `scrollTo` sends its offset straight back to `onScroll`, so
 * a scroll that the tracker starts itself arrives at once.
 */
import { WheelTracker } from './WheelTracker';

const rowHeight = 70;

function createTracker() {
  const onSelect = jest.fn();
  const scrollTo = jest.fn((offset: number) => tracker.onScroll(offset));
  const tracker = new WheelTracker({ rowCount: 10, rowHeight, scrollTo, onSelect });
  return { tracker, onSelect, scrollTo };
}

const waitForStop = () => jest.advanceTimersByTime(1000);

beforeEach(() => jest.useFakeTimers());

test('moves on to the nearer row when it stops between two, and reports that row once', () => {
  const { tracker, onSelect, scrollTo } = createTracker();
  for (const offset of [20, 60, 105]) tracker.onScroll(offset);
  waitForStop();
  // Offset 105 is exactly 1.5 rows of 70, and the tie goes to the later row: 2 * 70 = 140.
  expect(scrollTo).toHaveBeenLastCalledWith(140);
  expect(onSelect.mock.calls).toEqual([[2]]);
});

test('reports no row while a finger holds the column', () => {
  const { tracker, onSelect } = createTracker();
  tracker.onTouchStart();
  tracker.onScroll(70);
  waitForStop();
  expect(onSelect).not.toHaveBeenCalled();
  tracker.onTouchEnd();
  waitForStop();
  expect(onSelect.mock.calls).toEqual([[1]]);
});

test('reports the initial row only if the user selects it again', () => {
  const { tracker, onSelect } = createTracker();
  tracker.jumpToRow(3);
  waitForStop();
  expect(onSelect).not.toHaveBeenCalled();
  // 240 / 70 is about 3.4, so row 3 stays the nearest throughout. Leaving 210 and coming back
  // still counts as a selection.
  tracker.onScroll(240);
  tracker.onScroll(210);
  waitForStop();
  expect(onSelect.mock.calls).toEqual([[3]]);
});

test('reports nothing after the column has been unmounted, even if the browser still sends a scroll position', () => {
  const { tracker, onSelect } = createTracker();
  tracker.onMount(3);
  tracker.onScroll(250);
  tracker.onUnmount();
  tracker.onScroll(0);
  waitForStop();
  expect(onSelect).not.toHaveBeenCalled();
});

test.each([
  ['first', -90, 0],
  ['last', 780, 9],
])('reports the %s row when the column is pulled beyond it', (_, offset, row) => {
  const { tracker, onSelect } = createTracker();
  const onChange = jest.fn();
  tracker.props.onChange = onChange;
  tracker.onScroll(300);
  // The last of the 10 rows is at 630, so 780 / 70 would round to row 11. The reported index must
  // stay between 0 and 9.
  tracker.onScroll(offset);
  waitForStop();
  expect(onChange).toHaveBeenLastCalledWith(row);
  expect(onSelect.mock.calls).toEqual([[row]]);
});
