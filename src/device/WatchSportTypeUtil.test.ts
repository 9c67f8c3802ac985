/*
 * Checks how `WatchSportTypeUtil` converts between watch codes, sport keys, icons and tab
 * positions, including the fallback to "all" for unknown codes and tabs.
 */
import { SportTagType, SportTypeKey } from './sportTypes';
import { WatchSportTypeUtil } from './WatchSportTypeUtil';

const util = new WatchSportTypeUtil();

test.each([
  [53, 'kickboxing'],
  [160, 'kart'],
  [0, 'all'],
  [18, 'all'],
  [39321, 'all'],
  ['2', 'all'],
  [undefined, 'all'],
])('the watch code %p is the sport %p', (code, key) => {
  expect(util._getMotionTypeTag(code)).toBe(key);
});

// Sports are looked up by key, not by name: `free_fighting` is the name of the sport with the key
// `kickboxing`, so it has no code here.
test.each([
  ['all', '39321'],
  ['kickboxing', 53],
  ['free_fighting', undefined],
  ['other', undefined],
  ['Yoga', undefined],
  ['constructor', undefined],
])('the sport %p has the watch code %p', (key, code) => {
  expect(util._getSportBleType(key)).toBe(code);
});

test('the code of every sport leads back to the same sport', () => {
  const codes = Object.values(SportTagType).filter((code) => typeof code === 'number');
  expect(new Set(codes).size).toBe(120);
  for (const code of codes) expect(util._getSportBleType(util._getMotionTypeTag(code))).toBe(code);
});

test.each([
  ['outdoor_running', 'iconOutdoorRunning'],
  ['hula_hoop', 'iconHula_hoop'],
  ['kickboxing', 'iconFreeFighting'],
  ['other', 'iconAll'],
  ['', 'iconAll'],
])('the icon of %p is %p', (key, slot) => {
  // Returns the name of the requested slot, so the test needs no images.
  const slots = new Proxy({}, { get: (_, name) => name });
  expect(util._onChangeSportTypeImage(key, { imageTheme: slots as never })).toBe(slot);
});

// Tab 1 is the first default sport and tab 16 the last, so 17 already falls back.
test('tabs without a default sport show all sports', () => {
  expect([0, 1, 16, 17, -1].map((tab) => util._onChangeSportTypeTag(tab))).toEqual([
    'all',
    SportTypeKey.outdoor_running,
    'free_training',
    'all',
    'all',
  ]);
});
