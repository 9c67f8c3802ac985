/*
 * Checks the rules for marked periods on plain day numbers, without a screen, storage or clock.
 * Tables feed pairs of first and last day into `markButton`, `withMark` and `marksAfter` and
 * compare the whole list that comes back. Since the order of that list counts too, the expected
 * pairs have to be in ascending order.
 */
import { type Marks, markButton, marksAfter, withMark } from './marks';

const marksOf = (...ranges: [number, number][]): Marks =>
  ranges.map(([startDate, endDate]) => ({ startDate, endDate }));

const start = 'record_cycles_start';
const end = 'record_cycles_end';
const cancel = 'imagePiker_cancel';

// The columns are the marks before, the tapped day, the button's text and the marks after, for a
// period length of 5. Neighbouring rows pin the limits: before a mark on 30–34, a tap on 20 adds
// 20–24 and leaves five free days, but a tap on 21 would leave only four, so that mark is extended
// back to 21.
it.each<[string, [number, number][], number, string, [number, number][]]>([
  ['1: the first mark', [], 27, start, [[27, 31]]],
  [
    '2: long before a mark',
    [[20, 24]],
    10,
    start,
    [
      [10, 14],
      [20, 24],
    ],
  ],
  ['2: shortly before a mark', [[20, 24]], 11, start, [[11, 24]]],
  [
    '3: long after a mark',
    [[20, 24]],
    30,
    start,
    [
      [20, 24],
      [30, 34],
    ],
  ],
  ['4: shortly after a mark', [[20, 24]], 29, end, [[20, 29]]],
  [
    '5: the first day',
    [
      [1, 4],
      [20, 24],
    ],
    20,
    cancel,
    [[1, 4]],
  ],
  ['5: the only day', [[20, 20]], 20, cancel, []],
  ['6: the last day', [[25, 30]], 30, cancel, [[25, 29]]],
  [
    '7: a day inside',
    [
      [1, 4],
      [20, 24],
    ],
    22,
    end,
    [
      [1, 4],
      [20, 22],
    ],
  ],
  [
    '8: between two, with room',
    [
      [1, 4],
      [30, 34],
    ],
    20,
    start,
    [
      [1, 4],
      [20, 24],
      [30, 34],
    ],
  ],
  [
    '8: between two, without room',
    [
      [1, 4],
      [30, 34],
    ],
    21,
    start,
    [
      [1, 4],
      [21, 34],
    ],
  ],
  [
    '9: behind the earlier one',
    [
      [1, 4],
      [15, 20],
    ],
    9,
    end,
    [
      [1, 9],
      [15, 20],
    ],
  ],
  [
    '10: close to both',
    [
      [1, 4],
      [14, 20],
    ],
    9,
    end,
    [[1, 20]],
  ],
])('marks %s', (_, marks, tapped, text, result) => {
  expect(markButton(tapped, marksOf(...marks), 5)).toEqual({ text, marks: marksOf(...result) });
});

it('makes one mark of those that touch', () => {
  const known = marksOf([1, 4], [10, 14], [20, 24]);
  expect(withMark(known, marksOf([13, 21])[0] as never)).toEqual(marksOf([1, 4], [10, 24]));
  // Days 5 and 9 stay unmarked, so 6–8 touches neither neighbour and nothing is merged.
  expect(withMark(known, marksOf([6, 8])[0] as never)).toEqual(marksOf([1, 4], [6, 8], [10, 14], [20, 24]));
});

const told = (first: number, last: number) => ({ mark: marksOf([first, last])[0] });
const known = marksOf([1, 4], [20, 24]);

// The columns are what was last exchanged with the watch, what it tells now, and the result for
// `known`. Undefined means that nothing was ever exchanged, while `{}` means that there was no
// mark. A start on 29 is five days after 24 and replaces the old mark, but one on 30 is a new
// period.
it.each([
  ['the same as before', told(1, 4), told(1, 4), known],
  ['nothing, and is new here', undefined, {}, known],
  ['nothing, and has never known more', {}, {}, known],
  ['nothing any more', told(20, 24), {}, marksOf([1, 4])],
  ['the one before again', told(20, 24), told(1, 4), marksOf([1, 4])],
  ['another length', told(20, 24), told(20, 22), marksOf([1, 4], [20, 22])],
  ['an earlier first day', told(20, 24), told(3, 24), marksOf([1, 24])],
  ['a later first day', told(20, 24), told(29, 33), marksOf([1, 4], [29, 33])],
  ['the next period', told(20, 24), told(30, 34), marksOf([1, 4], [20, 24], [30, 34])],
  ['an old period, and is new here', undefined, told(10, 12), marksOf([1, 4], [10, 12], [20, 24])],
  ['nothing any more, but missed the latest mark', told(1, 4), {}, marksOf([20, 24])],
  ['the next period, but missed the latest mark', told(1, 4), told(22, 26), marksOf([1, 4], [20, 26])],
])('keeps the right marks when a watch tells %s', (_, exchanged, answer, result) => {
  expect(marksAfter(known, exchanged, answer)).toEqual(result);
});
