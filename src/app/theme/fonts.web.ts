import { Asset } from 'expo-asset';
import { dotMatrix, plainFont, themeFonts } from './fontFiles';

const plain = plainFont.noto_sans;

/** Families that every iPhone has and a browser lacks. */
const iosFamilies = { Avenir: plain, 'PingFang SC': plain };

/** Each cut stands for every weight: the browser would thicken a medium cut once more for "600". */
const anyWeight = '100 900';

/** Greek, Cyrillic and all that follows. */
const beyondLatin = 'U+0370-10FFFF';

/** Makes the app's own families known to the browser, which loads each when a text first needs it. */
export async function loadFonts(): Promise<void> {
  for (const [family, file] of Object.entries(themeFonts)) addFace(family, file, { weight: anyWeight });
  for (const [family, file] of Object.entries({ ...plainFont, ...iosFamilies })) addFace(family, file);
  // Otherwise a browser sets what a family lacks in its own serif face.
  for (const family of Object.keys(dotMatrix)) {
    addFace(family, plain, { weight: anyWeight, unicodeRange: beyondLatin });
  }
}

function addFace(family: string, file: number, descriptors?: FontFaceDescriptors): void {
  document.fonts.add(new FontFace(family, `url("${Asset.fromModule(file).uri}")`, descriptors));
}
