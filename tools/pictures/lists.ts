/*
 * Builds the source text of two modules that export one function per image, each with a `require`
 * of a PNG below `res/image`. Both lists loop over the same `imageNames`, so they export the same
 * names and differ only in paths. Rendering is separate from writing, so that the text can also be
 * compared with the files on disk.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Theme } from './colors';
import { getPictureFiles } from './getPictureFiles';
import { imageNames } from './imageNames';

const projectFolder = join(__dirname, '../..');

/** The generated files from which the app imports its pictures. */
export const imageLists: readonly { theme: Theme; file: string }[] = [
  { theme: 'light', file: 'src/platform/images.generated.ts' },
  { theme: 'dark', file: 'src/app/theme/imagesDark.generated.ts' },
];

/**
 * Maps the file of each light picture to its dark one. Pictures without a dark file are left out, because both themes
 * use the same file.
 */
function getDarkPaths(): Map<string, string> {
  const files = getPictureFiles();
  const lightPaths = new Map(
    files.filter(({ theme }) => theme === 'light').map((file) => [file.picture, file.path]),
  );
  return new Map(
    files
      .filter(({ theme }) => theme === 'dark')
      .map((file) => [lightPaths.get(file.picture) ?? '', file.path]),
  );
}

export function renderImageList(theme: Theme, file: string): string {
  const darkPaths = getDarkPaths();
  const getImagePath = (folder: string, fileNames: string | readonly [string, string]) => {
    // `flat` turns a single name into a list of one, which leaves `darkName` undefined.
    const [lightName, darkName] = [fileNames].flat();
    const lightPath = `${folder}/${lightName}.png`;
    if (theme === 'light') return lightPath;
    // A dark name given in `imageNames` wins, then the picture's own dark file, and last the light
    // file.
    return darkName ? `${folder}/${darkName}.png` : (darkPaths.get(lightPath) ?? lightPath);
  };
  // One step up per folder: `src/platform/images.generated.ts` has three parts, which gives
  // `../../`. This needs forward slashes in `file`.
  const pathToRoot = '../'.repeat(file.split('/').length - 1);
  const lines = Object.entries(imageNames).flatMap(([folder, names]) =>
    Object.entries(names).map(
      ([imageName, fileNames]) =>
        `export const ${imageName} = (): Picture => require('${pathToRoot}res/image/${getImagePath(folder, fileNames)}');`,
    ),
  );
  return [
    '// Written by tools/pictures/draw.ts.',
    '// Functions, so that the app loads each image only when it is first used.',
    "import type { ImageSourcePropType as Picture } from 'react-native';",
    '',
    ...lines,
    '',
  ].join('\n');
}

export function writeImageLists(): void {
  for (const { theme, file } of imageLists)
    writeFileSync(join(projectFolder, file), renderImageList(theme, file));
}
