import { Asset } from 'expo-asset';
import { plainFont, themeFonts } from './fontFiles';
import { systemFonts } from './systemFonts';

const plain = plainFont.noto_sans;

/** Families that every iPhone has and a browser lacks. */
const iosFamilies = { Avenir: plain, 'PingFang SC': plain };

/** Each cut stands for every weight: the browser would thicken a medium cut once more for "600". */
const anyWeight = '100 900';

/** Makes the app's own families known to the browser, which loads each when a text first needs it. */
export async function loadFonts(): Promise<void> {
  for (const [family, file] of Object.entries(themeFonts)) addFamily(family, file, { weight: anyWeight });
  for (const [family, file] of Object.entries({ ...plainFont, ...iosFamilies })) addFamily(family, file);
}

/** The browser asks the last face first, and those before it for what that one lacks. */
function addFamily(family: string, file: number, descriptors?: FontFaceDescriptors): void {
  for (const { file: systemFont, characters } of systemFonts) {
    addFace(family, systemFont, { ...descriptors, unicodeRange: characters });
  }
  addFace(family, file, descriptors);
}

function addFace(family: string, file: number, descriptors?: FontFaceDescriptors): void {
  document.fonts.add(new FontFace(family, `url("${Asset.fromModule(file).uri}")`, descriptors));
}
