import { WheelTracker } from './WheelTracker';

const rowHeight = 70;

function createTracker() {
  const onSelect = jest.fn();
  const scrollTo = jest.fn((offset: number) => tracker.onScroll(offset));
  const tracker = new WheelTracker({ rowCount: 10, rowHeight, scrollTo, onSelect });
  return { tracker, onRest: onSelect, scrollTo };
}

const waitForStop = () => jest.advanceTimersByTime(1000);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('stopping between two rows moves on to the nearer one and reports it once', () => {
  const { tracker, onRest, scrollTo } = createTracker();
  for (const offset of [20, 60, 105]) tracker.onScroll(offset);
  waitForStop();
  expect(scrollTo).toHaveBeenLastCalledWith(140);
  expect(onRest.mock.calls).toEqual([[2]]);
});

test('a finger that holds the column still has not chosen yet', () => {
  const { tracker, onRest } = createTracker();
  tracker.onTouchStart();
  tracker.onScroll(70);
  waitForStop();
  expect(onRest).not.toHaveBeenCalled();
  tracker.onTouchEnd();
  waitForStop();
  expect(onRest.mock.calls).toEqual([[1]]);
});

test('the row placed at the start is not reported, the same row chosen by the user is', () => {
  const { tracker, onRest } = createTracker();
  tracker.jumpToRow(3);
  waitForStop();
  expect(onRest).not.toHaveBeenCalled();
  tracker.onScroll(240);
  tracker.onScroll(210);
  waitForStop();
  expect(onRest.mock.calls).toEqual([[3]]);
});

test('a column that has gone reports nothing, though its list still tells its top', () => {
  const { tracker, onRest } = createTracker();
  tracker.onMount(3);
  tracker.onScroll(250);
  tracker.onUnmount();
  tracker.onScroll(0);
  waitForStop();
  expect(onRest).not.toHaveBeenCalled();
});

test.each([
  ['first', -90, 0],
  ['last', 780, 9],
])('pulled beyond its %s row, the column reports that one', (_, offset, row) => {
  const { tracker, onRest } = createTracker();
  const onTurn = jest.fn();
  tracker.props.onChange = onTurn;
  tracker.onScroll(300);
  tracker.onScroll(offset);
  waitForStop();
  expect(onTurn).toHaveBeenLastCalledWith(row);
  expect(onRest.mock.calls).toEqual([[row]]);
});
