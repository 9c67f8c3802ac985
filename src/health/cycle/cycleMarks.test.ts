/*
 * Tests what a tap on the mark button does, how added marks merge, and how a watch's single mark
 * is combined with those on the phone. Days are small plain numbers, since only their distances
 * matter. Most cases sit right at the limit of five days that separates two periods.
 */
import { addMark, type CycleMarks, getMarkButton, mergeWatchMark } from './cycleMarks';

const createMarks = (...ranges: [number, number][]): CycleMarks =>
  ranges.map(([startDate, endDate]) => ({ startDate, endDate }));

const START_TEXT = 'record_cycles_start';
const END_TEXT = 'record_cycles_end';
const CANCEL_TEXT = 'imagePiker_cancel';

// Each row gives the marks, the selected day, the expected button and the marks after a tap. With
// a mark from 20 to 24, a new period on day 10 lasts until 14 and leaves five free days, so it
// stays separate. From day 11 only four would remain, so the mark is extended back to 11. After
// the mark, day 29 is five days from its end and extends it, while day 30 starts a new one.
it.each<[string, [number, number][], number, string, [number, number][]]>([
  ['1: the first mark', [], 27, START_TEXT, [[27, 31]]],
  [
    '2: long before a mark',
    [[20, 24]],
    10,
    START_TEXT,
    [
      [10, 14],
      [20, 24],
    ],
  ],
  ['2: shortly before a mark', [[20, 24]], 11, START_TEXT, [[11, 24]]],
  [
    '3: long after a mark',
    [[20, 24]],
    30,
    START_TEXT,
    [
      [20, 24],
      [30, 34],
    ],
  ],
  ['4: shortly after a mark', [[20, 24]], 29, END_TEXT, [[20, 29]]],
  [
    '5: the first day',
    [
      [1, 4],
      [20, 24],
    ],
    20,
    CANCEL_TEXT,
    [[1, 4]],
  ],
  ['5: the only day', [[20, 20]], 20, CANCEL_TEXT, []],
  ['6: the last day', [[25, 30]], 30, CANCEL_TEXT, [[25, 29]]],
  [
    '7: a day inside a mark',
    [
      [1, 4],
      [20, 24],
    ],
    22,
    END_TEXT,
    [
      [1, 4],
      [20, 22],
    ],
  ],
  [
    '8: between two marks, with enough space',
    [
      [1, 4],
      [30, 34],
    ],
    20,
    START_TEXT,
    [
      [1, 4],
      [20, 24],
      [30, 34],
    ],
  ],
  [
    '8: between two marks, close to the later one',
    [
      [1, 4],
      [30, 34],
    ],
    21,
    START_TEXT,
    [
      [1, 4],
      [21, 34],
    ],
  ],
  [
    '9: shortly after the earlier one of two',
    [
      [1, 4],
      [15, 20],
    ],
    9,
    END_TEXT,
    [
      [1, 9],
      [15, 20],
    ],
  ],
  [
    '10: close to both marks',
    [
      [1, 4],
      [14, 20],
    ],
    9,
    END_TEXT,
    [[1, 20]],
  ],
])('shows the right button, and marks the right days: %s', (_, marks, selectedDay, text, expectedMarks) => {
  // The last argument is the usual period length, so a new mark on day 27 ends on 31.
  expect(getMarkButton(selectedDay, createMarks(...marks), 5)).toEqual({
    textKey: text,
    marksAfterPress: createMarks(...expectedMarks),
  });
});

it('merges marks that touch', () => {
  const marks = createMarks([1, 4], [10, 14], [20, 24]);
  expect(addMark(marks, createMarks([13, 21])[0] as never)).toEqual(createMarks([1, 4], [10, 24]));
  // Days 5 and 9 stay unmarked, and one free day on each side is enough to keep marks apart here.
  // The five-day limit does not apply in `addMark`.
  expect(addMark(marks, createMarks([6, 8])[0] as never)).toEqual(
    createMarks([1, 4], [6, 8], [10, 14], [20, 24]),
  );
});

/**
 * Builds the state of a watch that has a mark. In the table below, `{}` is a watch without one,
 * and undefined means that nothing was synced before.
 */
const createWatchMark = (first: number, last: number) => ({ mark: createMarks([first, last])[0] });
const phoneMarks = createMarks([1, 4], [20, 24]);

// A reported mark counts as a new period only if it starts more than five days after the end of
// the last synced one. After 20 to 24, a start on 29 replaces that mark, while a start on 30 adds
// another. In the last row, 22 is far from 4, so nothing is removed, and 22 to 26 merges with the
// phone's 20 to 24.
it.each([
  ['the same mark as before', createWatchMark(1, 4), createWatchMark(1, 4), phoneMarks],
  [
    'a mark that the user has removed on the phone',
    createWatchMark(10, 12),
    createWatchMark(10, 12),
    phoneMarks,
  ],
  ['no mark, and is new', undefined, {}, phoneMarks],
  ['no mark, and has never had one', {}, {}, phoneMarks],
  ['that its mark was removed', createWatchMark(20, 24), {}, createMarks([1, 4])],
  ['the previous mark again', createWatchMark(20, 24), createWatchMark(1, 4), createMarks([1, 4])],
  [
    'another length of the period',
    createWatchMark(20, 24),
    createWatchMark(20, 22),
    createMarks([1, 4], [20, 22]),
  ],
  [
    'an earlier first day of the period',
    createWatchMark(20, 24),
    createWatchMark(3, 24),
    createMarks([1, 24]),
  ],
  [
    'a later first day of the period',
    createWatchMark(20, 24),
    createWatchMark(29, 33),
    createMarks([1, 4], [29, 33]),
  ],
  [
    'the next period',
    createWatchMark(20, 24),
    createWatchMark(30, 34),
    createMarks([1, 4], [20, 24], [30, 34]),
  ],
  ['an old period, and is new', undefined, createWatchMark(10, 12), createMarks([1, 4], [10, 12], [20, 24])],
  [
    'that its mark was removed, but has missed the latest one',
    createWatchMark(1, 4),
    {},
    createMarks([20, 24]),
  ],
  [
    'the next period, but has missed the latest mark',
    createWatchMark(1, 4),
    createWatchMark(22, 26),
    createMarks([1, 4], [20, 26]),
  ],
])('merges the marks correctly when a watch reports %s', (_, lastSynced, reported, expectedMarks) => {
  expect(mergeWatchMark(phoneMarks, lastSynced, reported)).toEqual(expectedMarks);
});
