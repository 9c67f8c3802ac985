import { Asset } from 'expo-asset';
import { plainFont, themeFonts } from './fontFiles';
import { systemFonts } from './systemFonts';

const plain = plainFont.noto_sans;

/** Families that every iPhone has and a browser lacks. */
const iosFamilies = { Avenir: plain, 'PingFang SC': plain };

/** Each cut stands for every weight: the browser would thicken a medium cut once more for "600". */
const anyWeight = '100 900';

/**
 * Makes the app's own families known to the browser. It begins to load each cut at once, so that no text changes its look
 * when it first needs one; nothing waits for them.
 */
export async function loadFonts(): Promise<void> {
  for (const [family, file] of Object.entries(themeFonts)) {
    const face = addFamily(family, file, { weight: anyWeight });
    face.load().catch(() => {});
  }
  for (const [family, file] of Object.entries({ ...plainFont, ...iosFamilies })) addFamily(family, file);
}

/** The browser asks the last face first, and those before it for what that one lacks. */
function addFamily(family: string, file: number, descriptors?: FontFaceDescriptors): FontFace {
  for (const { file: systemFont, characters } of systemFonts) {
    addFace(family, systemFont, { ...descriptors, unicodeRange: characters });
  }
  return addFace(family, file, descriptors);
}

function addFace(family: string, file: number, descriptors?: FontFaceDescriptors): FontFace {
  const face = new FontFace(family, `url("${Asset.fromModule(file).uri}")`, descriptors);
  document.fonts.add(face);
  return face;
}
