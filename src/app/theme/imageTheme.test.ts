/*
 * Checks the light and dark image themes against the image files on disk. The first three tests
 * turn keys into paths or into hashes of the file contents, which also reveals copies under
 * another path. The last one replaces a picture with a mock to see when it is loaded. Pairs and
 * counts are fixed here, so they have to be updated when images are added or removed.
 */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { DarkImageTheme, type ImageTheme, LightImageTheme, type ThemeImageKey } from './imageTheme';
import { sportImages } from './sportImages';
import { themeImages } from './themeImages';

const themes = { light: LightImageTheme(), dark: DarkImageTheme() };
/**
 * The animation is left out because it is a set of numbers and a colour, with no file to read.
 */
const imageKeys = (Object.keys(themeImages) as (keyof ImageTheme)[]).filter(
  (imageKey): imageKey is ThemeImageKey => imageKey !== 'deviceReconnectingIcon',
);

/**
 * In tests, an image is an object with its path. The path is relative to a folder three levels below the root, such as
 * this one.
 */
function getImagePath(theme: ImageTheme, imageKey: ThemeImageKey): string {
  const { testUri } = theme[imageKey] as unknown as { testUri: string };
  return join(__dirname, testUri);
}

function getImageHash(theme: ImageTheme, imageKey: ThemeImageKey): string {
  return createHash('sha1')
    .update(readFileSync(getImagePath(theme, imageKey)))
    .digest('hex');
}

test.each(['light', 'dark'] as const)('in the %s theme, only two pairs of images share a file', (name) => {
  const imageKeysByFile = new Map<string, string[]>();
  for (const imageKey of imageKeys) {
    const file = getImagePath(themes[name], imageKey);
    imageKeysByFile.set(file, [...(imageKeysByFile.get(file) ?? []), imageKey]);
  }
  expect([...imageKeysByFile.values()].filter((keys) => keys.length > 1)).toEqual([
    ['deviceDialWatchIconTest', 'deviceDialEchoIcon'],
    ['exerciseLocalPoint', 'mapCurrentPositionIcon'],
  ]);
});

test('dark images differ from the light ones, and 97 images are shared by both themes', () => {
  const sharedKeys = imageKeys.filter(
    (imageKey) => getImagePath(themes.light, imageKey) === getImagePath(themes.dark, imageKey),
  );
  const identicalKeys = imageKeys.filter(
    (imageKey) => getImageHash(themes.light, imageKey) === getImageHash(themes.dark, imageKey),
  );
  // A dark file that merely copies the light one has another path but the same hash, so it appears
  // in only one of the lists.
  expect(identicalKeys).toEqual(sharedKeys);
  expect(sharedKeys).toHaveLength(97);
});

test('every sport has a different icon', () => {
  const sports = Object.keys(sportImages) as ThemeImageKey[];
  // Two sports with equal files give one hash, which makes the set smaller.
  expect(new Set(sports.map((sport) => getImageHash(themes.light, sport))).size).toBe(121);
});

test('loads an image when it is first used', () => {
  const loadLogo = jest.fn(() => 'logo');
  const logoPath = '../../../res/image/start/icon_login_logo.png';
  // Unlike jest.mock, doMock isn't hoisted, so it can use loadLogo. It affects only modules that
  // are loaded later, hence the isolated copy of the theme below.
  jest.doMock(logoPath, loadLogo);
  jest.isolateModules(() => {
    const theme = jest.requireActual<typeof import('./imageTheme')>('./imageTheme').DarkImageTheme();
    expect(loadLogo).not.toHaveBeenCalled();
    expect(theme.loginAPPIcon).toBe('logo');
  });
  jest.dontMock(logoPath);
});
