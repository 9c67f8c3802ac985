import { Asset } from 'expo-asset';
import { plainFont, themeFonts } from './fontFiles';

/** Families that every iPhone has and a browser lacks. */
const iosFamilies = { Avenir: plainFont.noto_sans, 'PingFang SC': plainFont.noto_sans };

/** Makes the app's own families known to the browser. */
export async function loadFonts(): Promise<void> {
  await Promise.all([
    // Each cut stands for every weight: the browser would thicken a medium cut once more for "600".
    ...Object.entries(themeFonts).map(([family, file]) => addFace(family, file, '100 900')),
    ...Object.entries({ ...plainFont, ...iosFamilies }).map(([family, file]) => addFace(family, file, '400')),
  ]);
}

async function addFace(family: string, file: number, weight: string): Promise<void> {
  const face = new FontFace(family, `url("${Asset.fromModule(file).uri}")`, { weight });
  document.fonts.add(await face.load());
}
