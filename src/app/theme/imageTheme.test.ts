import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { DarkImageTheme, type ImageTheme, LightImageTheme, type PictureSlot } from './imageTheme';
import { imageSlots } from './imageThemeSlots';
import { sportSlots } from './imageThemeSportSlots';

const themes = { light: LightImageTheme(), dark: DarkImageTheme() };
const slots = (Object.keys(imageSlots) as (keyof ImageTheme)[]).filter(
  (slot): slot is PictureSlot => slot !== 'deviceReconnectingIcon',
);

/** Under test, a packaged picture is a record of its path, which starts three folders below the root as we do. */
function fileOf(theme: ImageTheme, slot: PictureSlot): string {
  const { testUri } = theme[slot] as unknown as { testUri: string };
  return join(__dirname, testUri);
}

function pixelsOf(theme: ImageTheme, slot: PictureSlot): string {
  return createHash('sha1')
    .update(readFileSync(fileOf(theme, slot)))
    .digest('hex');
}

test.each(['light', 'dark'] as const)('in the %s theme, only two pairs of slots share a file', (name) => {
  const slotsByFile = new Map<string, string[]>();
  for (const slot of slots) {
    const file = fileOf(themes[name], slot);
    slotsByFile.set(file, [...(slotsByFile.get(file) ?? []), slot]);
  }
  expect([...slotsByFile.values()].filter((sharing) => sharing.length > 1)).toEqual([
    ['deviceDialWatchIconTest', 'deviceDialEchoIcon'],
    ['exerciseLocalPoint', 'mapCurrentPositionIcon'],
  ]);
});

test('a picture with a dark file looks different in it, and 97 serve both themes', () => {
  const shared = slots.filter((slot) => fileOf(themes.light, slot) === fileOf(themes.dark, slot));
  const alike = slots.filter((slot) => pixelsOf(themes.light, slot) === pixelsOf(themes.dark, slot));
  expect(alike).toEqual(shared);
  expect(shared).toHaveLength(97);
});

test('no two sports look alike', () => {
  const sports = Object.keys(sportSlots) as PictureSlot[];
  expect(new Set(sports.map((sport) => pixelsOf(themes.light, sport))).size).toBe(121);
});
