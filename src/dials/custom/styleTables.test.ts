/*
 * Pins the positions in both style tables to literal numbers, and checks that the thumbnails fit
 * them in number and size.
 */
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { customDefaultStyleList, customDefaultStyleListSecond } from './styleTables';

/**
 * Writes each position as `x,y:index` and each style as one line, so `114,76:4` is the centre at x
 * 114 and y 76.
 */
const formatPositions = (styles: typeof customDefaultStyleList) =>
  styles.map(({ sendPosition }) =>
    sendPosition.map(({ sendPositionX: x, sendPositionY: y, index }) => `${x},${y}:${index}`).join(' '),
  );

// The watch uses these numbers. A wrong one would show the time in the wrong position.
it('has the positions that the first watch model supports', () => {
  // The last style offers all nine positions, column by column from the top left, so its indexes
  // run from 0 to 8.
  expect(formatPositions(customDefaultStyleList)).toEqual([
    '32,76:1 114,76:4 194,76:7',
    '32,16:1 114,16:4 194,16:7',
    '48,26:3 48,186:4 48,346:5',
    '48,38:3 48,160:4 48,280:5',
    '40,28:0 40,176:1 40,324:2 96,28:3 96,176:4 96,324:5 152,28:6 152,176:7 152,324:8',
  ]);
});

it('has the positions that the second watch model supports', () => {
  expect(formatPositions(customDefaultStyleListSecond)).toEqual([
    '56,77:1 141,77:4 226,77:7',
    '56,87:1 161,87:4 266,87:7',
    '77,48:3 77,173:4 77,298:5',
    '77,48:3 75,143:4 77,238:5',
  ]);
});

it('has a thumbnail for each position', () => {
  for (const { sendPosition, outThumbnail } of [...customDefaultStyleList, ...customDefaultStyleListSecond])
    expect(outThumbnail).toHaveLength(sendPosition.length);
  // The empty object only satisfies the types: if the entry were missing, the undefined margins
  // would fail the expectations.
  const { marinTop, marginLeft } = customDefaultStyleList[4]?.outThumbnail[7] ?? {};
  expect(marinTop).toBeCloseTo(0.35 * 0.257 * WINDOW_WIDTH);
  expect(marginLeft).toBeCloseTo(0.45 * 0.21 * WINDOW_WIDTH);
  expect(customDefaultStyleListSecond[1]?.outThumbnail[2]?.marginLeft).toBeCloseTo(
    0.42 * 0.27 * WINDOW_WIDTH,
  );
});
