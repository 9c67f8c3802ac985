/*
 * Compares the computed margins with fixed numbers for positions at the edges, centres and
 * corners, on both watch models.
 */
import { WatchAppearanceType } from '../../device/enumerations';
import { getPreviewMargins } from './getPreviewMargins';

const { square1, square2 } = WatchAppearanceType;

// Position 8 of style 4 is the bottom right corner: 144 - 72 - 8 = 64 and 170 - 50 - 8 = 112.
it.each([
  [square1, 0, 0, 8, 25.5],
  [square1, 0, 1, 39, 25.5],
  [square1, 4, 0, 8, 8],
  [square1, 4, 8, 64, 112],
  [square1, 2, 2, 17, 129],
  [square2, 0, 0, 22.683, 29.727],
])(
  'returns the margins for watch model %s, style %i, position %i: left %f, top %f',
  (pid, style, position, left, top) => {
    const { leftMargin, topMargin } = getPreviewMargins(pid, style, position);
    expect(leftMargin).toBeCloseTo(left, 2);
    expect(topMargin).toBeCloseTo(top, 2);
  },
);
