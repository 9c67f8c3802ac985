/*
 * Drives WheelRest with scroll offsets and fake timers, and checks which rows it reports. The fake
 * `scrollTo` feeds its offset straight back into `scrolled`, like a list that arrives at once, so
 * each correction starts another wait for silence.
 */
import { WheelRest } from './WheelRest';

const rowHeight = 70;

function wheel() {
  const onRest = jest.fn();
  const scrollTo = jest.fn((offset: number) => rest.scrolled(offset));
  const rest = new WheelRest({ rowCount: 10, rowHeight, scrollTo, onRest });
  return { rest, onRest, scrollTo };
}

const beStill = () => jest.advanceTimersByTime(1000);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('stopping between two rows moves on to the nearer one and reports it once', () => {
  const { rest, onRest, scrollTo } = wheel();
  for (const offset of [20, 60, 105]) rest.scrolled(offset);
  beStill();
  // 105 / 70 is 1.5, which rounds up to row 2, at 140. The first silence only scrolls there; the
  // second finds the offset exact and reports the row.
  expect(scrollTo).toHaveBeenLastCalledWith(140);
  expect(onRest.mock.calls).toEqual([[2]]);
});

test('a finger that holds the column still has not chosen yet', () => {
  const { rest, onRest } = wheel();
  rest.held();
  rest.scrolled(70);
  beStill();
  expect(onRest).not.toHaveBeenCalled();
  // The wait that ran out during the hold leaves `timer` set, which makes `released` start a new
  // one.
  rest.released();
  beStill();
  expect(onRest.mock.calls).toEqual([[1]]);
});

test('the row placed at the start is not reported, the same row chosen by the user is', () => {
  const { rest, onRest } = wheel();
  rest.place(3);
  beStill();
  expect(onRest).not.toHaveBeenCalled();
  rest.scrolled(240);
  rest.scrolled(210);
  beStill();
  expect(onRest.mock.calls).toEqual([[3]]);
});

test('a column that has gone reports nothing, though its list still tells its top', () => {
  const { rest, onRest } = wheel();
  rest.open(3);
  rest.scrolled(250);
  rest.close();
  rest.scrolled(0);
  beStill();
  expect(onRest).not.toHaveBeenCalled();
});

test.each([
  ['first', -90, 0],
  ['last', 780, 9],
])('pulled beyond its %s row, the column reports that one', (_, offset, row) => {
  const { rest, onRest } = wheel();
  const onTurn = jest.fn();
  rest.props.onTurn = onTurn;
  rest.scrolled(300);
  // The last row is at 9 * 70 = 630, so 780 is cut to 630, and -90 to 0.
  rest.scrolled(offset);
  beStill();
  expect(onTurn).toHaveBeenLastCalledWith(row);
  expect(onRest.mock.calls).toEqual([[row]]);
});
