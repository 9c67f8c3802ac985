/*
 * Checks the colour picker from the touch to the reported colour, and then the conversion, the
 * list of recent colours and the slider arithmetic on their own. The first test replaces
 * GestureDetector with a function that records the gestures, so that it can call their handlers
 * with made-up touches. The others need no screen.
 */
import { act } from '@testing-library/react';
import { createElement } from 'react';
import type { PanGesture } from 'react-native-gesture-handler';
import { renderScreen, tap } from '../../../app/navigation/screenTesting';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import { HsvColorPickers } from './HsvColorPickers';
import { addRecentColor, EMPTY_SLOT, hsvToHex, NO_RECENT_COLORS } from './hsv';
import { getFractionAfterDrag, getPointAtTouch } from './sliderPosition';

/** The gestures of the sliders, the latest ones at the end. */
const mockGestures: PanGesture[] = [];
// Jest moves this call above the imports. The factory may still refer to `mockGestures` because of
// the prefix `mock`, and the array is touched only when a detector renders.
jest.mock('react-native-gesture-handler', () => ({
  ...jest.requireActual('react-native-gesture-handler'),
  GestureDetector: ({ gesture, children }: { gesture: PanGesture; children: unknown }) => {
    mockGestures.push(gesture);
    return children;
  },
}));

it('mixes the colour that the user selects with both sliders', async () => {
  jest.useFakeTimers();
  const onSuccessBlock = jest.fn();
  const props = {
    currentColor: '',
    recentColors: NO_RECENT_COLORS,
    setRecentColors: () => {},
    onSuccessBlock,
  };
  renderScreen(() => createElement(HsvColorPickers, props));
  const width = WINDOW_WIDTH - 48;
  // Looks the gesture up at each call, because every render of a detector records its gesture
  // again. Counting from the end works only while the field renders just before the hue slider.
  const getHandlers = (slider: 'field' | 'hue') => mockGestures.at(slider === 'hue' ? -1 : -2)?.handlers;
  await act(async () => getHandlers('hue')?.onBegin?.({ x: width / 3, y: 0 } as never));
  await act(async () => getHandlers('field')?.onBegin?.({ x: width / 4, y: 90 } as never));
  const drag = { translationX: width / 4, translationY: -45 };
  await act(async () => getHandlers('field')?.onUpdate?.(drag as never));
  await tap('Add');
  // Hue 120, saturation 0.25 + 0.25 and value 0.75 give 0.75 × 255 ≈ 191 (bf) for green, and half
  // of it, 96 (60), for red and blue.
  expect(onSuccessBlock).toHaveBeenCalledWith({ color: '#60bf60', index: 0 });
});

it.each([
  [0, 1, 1, '#ff0000'],
  [120, 1, 1, '#00ff00'],
  [360, 1, 1, '#ff0000'],
  [200, 0, 1, '#ffffff'],
  [200, 1, 0, '#000000'],
  [210, 0.5, 0.5, '#406080'],
])('converts hue %i, saturation %f and value %f to %s', (hue, saturation, value, hexColor) => {
  expect(hsvToHex({ hue, saturation, value })).toBe(hexColor);
});

it('keeps the five most recent colours, the newest first', () => {
  const recentColors = ['a', 'b', 'c', 'd', 'e', 'f'].reduce(addRecentColor, NO_RECENT_COLORS);
  expect(recentColors).toEqual(['f', 'e', 'd', 'c', 'b']);
  expect(addRecentColor(NO_RECENT_COLORS, 'a').slice(1)).toEqual(Array(4).fill(EMPTY_SLOT));
});

it('moves the thumb to the touched point or by the dragged distance, and stops at the edges', () => {
  const horizontalAxis = { length: 360, thumbSize: 24 };
  const axes = { x: horizontalAxis, y: { length: 180, thumbSize: 24 } };
  const touches = [
    [-5, 90, 0, 0.5],
    [400, 0, 1, 0],
    [170, 85, 0.5, 0.5],
    [170, 18, 170 / 360, 0.1],
  ] as const;
  // The third touch changes nothing, since the thumb covers 168 to 192 across and 78 to 102 down.
  // The fourth is above the thumb, so both coordinates follow the touch.
  for (const [x, y, ...point] of touches)
    expect(Object.values(getPointAtTouch(axes, { x: 0.5, y: 0.5 }, { x, y }))).toEqual(point);
  expect([90, 900, -900].map((distance) => getFractionAfterDrag(horizontalAxis, 0.25, distance))).toEqual([
    0.5, 1, 0,
  ]);
});
