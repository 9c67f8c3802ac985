import { Asset } from 'expo-asset';
import { dotMatrix, plainFont, themeFonts } from './fontFiles';

const plain = plainFont.noto_sans;

/** Families that every iPhone has and a browser lacks. */
const iosFamilies = { Avenir: plain, 'PingFang SC': plain };

/** Each cut stands for every weight: the browser would thicken a medium cut once more for "600". */
const anyWeight = '100 900';

/** Greek, Cyrillic and all that follows. */
const beyondLatin = 'U+0370-10FFFF';

/** Makes the app's own families known to the browser. */
export async function loadFonts(): Promise<void> {
  await Promise.all([
    ...Object.entries(themeFonts).map(([family, file]) => addFace(family, file, { weight: anyWeight })),
    ...Object.entries({ ...plainFont, ...iosFamilies }).map(([family, file]) => addFace(family, file)),
    // Otherwise a browser sets what a family lacks in its own serif face.
    ...Object.keys(dotMatrix).map((family) =>
      addFace(family, plain, { weight: anyWeight, unicodeRange: beyondLatin }),
    ),
  ]);
}

async function addFace(family: string, file: number, descriptors?: FontFaceDescriptors): Promise<void> {
  const face = new FontFace(family, `url("${Asset.fromModule(file).uri}")`, descriptors);
  document.fonts.add(await face.load());
}
