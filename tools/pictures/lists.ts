import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pictureFiles } from './files';
import { members } from './members';
import type { Theme } from './tones';

const root = join(__dirname, '../..');

/** Where the code finds its pictures. */
export const lists: readonly { theme: Theme; file: string }[] = [
  { theme: 'light', file: 'src/platform/images.generated.ts' },
  { theme: 'dark', file: 'src/app/theme/imagesDark.generated.ts' },
];

/** A picture without a dark file serves both themes. */
function darkFiles(): Map<string, string> {
  const files = pictureFiles();
  const light = new Map(files.filter(({ theme }) => theme === 'light').map((one) => [one.picture, one.path]));
  return new Map(
    files.filter(({ theme }) => theme === 'dark').map((one) => [light.get(one.picture) ?? '', one.path]),
  );
}

export function listOf(theme: Theme, file: string): string {
  const dark = theme === 'dark' ? darkFiles() : new Map<string, string>();
  const up = '../'.repeat(file.split('/').length - 1);
  const lines = Object.entries(members).flatMap(([folder, names]) =>
    Object.entries(names).map(([member, names]) => {
      const [name, darkName = name] = [names].flat();
      const path = `${folder}/${theme === 'dark' ? darkName : name}.png`;
      const shown = darkName === name ? (dark.get(path) ?? path) : path;
      return `export const ${member}: Picture = require('${up}res/image/${shown}');`;
    }),
  );
  return [
    '// Written by tools/pictures/draw.ts.',
    "import type { ImageSourcePropType as Picture } from 'react-native';",
    '',
    ...lines,
    '',
  ].join('\n');
}

export function writeLists(): void {
  for (const { theme, file } of lists) writeFileSync(join(root, file), listOf(theme, file));
}
