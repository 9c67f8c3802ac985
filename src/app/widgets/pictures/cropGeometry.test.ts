/*
 * Checks the calculations for cropping with numbers that can be followed by hand, from the
 * placement of an image behind the frame to the steps in which it's resized.
 */
import {
  CENTERED_PLACEMENT,
  clampPlacement,
  getCropArea,
  getResizeSteps,
  getZoomedPlacement,
} from './cropGeometry';

const photo = { width: 4000, height: 3000 };
const frame = { width: 200, height: 250 };

// At zoom 1, the photo just fills the frame: 250 / 3000 is the larger scale, so one unit of the
// frame covers 12 pixels and the crop is 200 × 12 = 2400 wide. Centred, it starts at (4000 − 2400)
// / 2 = 800. Placements that are too far out or too small are limited first.
it.each([
  [CENTERED_PLACEMENT, { originX: 800, originY: 0, width: 2400, height: 3000 }],
  [
    { zoom: 1, x: 1000, y: 40 },
    { originX: 0, originY: 0, width: 2400, height: 3000 },
  ],
  [
    { zoom: 1, x: -1000, y: 0 },
    { originX: 1600, originY: 0, width: 2400, height: 3000 },
  ],
  [getZoomedPlacement(CENTERED_PLACEMENT, 2), { originX: 1400, originY: 750, width: 1200, height: 1500 }],
  [
    { zoom: 0.1, x: 0, y: 0 },
    { originX: 800, originY: 0, width: 2400, height: 3000 },
  ],
])('crops the placement %o to %o', (placement, expectedCrop) => {
  expect(getCropArea(photo, frame, clampPlacement(photo, frame, placement))).toEqual(expectedCrop);
});

it('zooms around the centre of the frame', () => {
  const initialPlacement = { zoom: 2, x: 30, y: -10 };
  const getCropCenter = (placement: typeof initialPlacement) => {
    const { originX, originY, width, height } = getCropArea(photo, frame, placement);
    return [originX + width / 2, originY + height / 2];
  };
  expect(getCropCenter(getZoomedPlacement(initialPlacement, 4))).toEqual(getCropCenter(initialPlacement));
});

it('stays within the pixels of a tiny image', () => {
  // At zoom 8, the frame would cover only about a tenth of a pixel, but a crop needs at least one.
  const tiny = { width: 3, height: 1 };
  expect(getCropArea(tiny, frame, clampPlacement(tiny, frame, { zoom: 8, x: 9000, y: 900 }))).toEqual({
    originX: 0,
    originY: 0,
    width: 1,
    height: 1,
  });
});

it.each([
  [3000, [1864, 932, 466]],
  [933, [932, 466]],
  [932, [466]],
  [100, [466]],
])('at most halves an image of %i pixels in each step', (width, expectedWidths) => {
  // Widths double from the target, 466, 932, 1864, while they're below the original. Hence 933
  // needs one step more than 932, and a smaller image is enlarged at once.
  const steps = getResizeSteps({ width, height: width }, { width: 466, height: 466 });
  expect(steps).toEqual(expectedWidths.map((size) => ({ width: size, height: size })));
});
