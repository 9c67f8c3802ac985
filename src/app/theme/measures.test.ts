import type { Phone } from '../../platform/phone';
import { tabBarGeometry } from './measures';

const height = (pixels: number) => ({ width: 360, height: pixels, scale: 3, fontScale: 1 });

it.each([
  ['android', 2340, 2208, 48, 84],
  ['android', 2340, 2340, undefined, 24],
  ['android', 2300, 2340, 0, 24],
  ['ios', 2340, 2000, undefined, 24],
] as const)('keeps clear of the system bar: %s, %d by %d', (kind, screen, window, statusHeight, bottom) => {
  const phone = { kind, screen: height(screen), window: height(window), statusHeight };
  expect(tabBarGeometry(phone as Phone)).toEqual({ height: kind === 'ios' ? 64 : 78, bottom, width: 320 });
});
