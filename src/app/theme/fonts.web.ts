import { Asset } from 'expo-asset';
import { defaultFont, themeFonts } from './fontFiles';
import { systemFonts } from './systemFonts';

const defaultFontFile = defaultFont.noto_sans;

/** Families that every iPhone has and a browser lacks. */
const iosFamilies = { Avenir: defaultFontFile, 'PingFang SC': defaultFontFile };

/** Each cut stands for every weight: the browser would thicken a medium cut once more for "600". */
const allWeights = '100 900';

/**
 * Makes the app's own families known to the browser. It begins to load each cut at once, so that no text changes its look
 * when it first needs one; nothing waits for them.
 */
export async function loadFonts(): Promise<void> {
  for (const [family, fontFile] of Object.entries(themeFonts)) {
    const fontFace = addFontFamily(family, fontFile, { weight: allWeights });
    fontFace.load().catch(() => {});
  }
  for (const [family, fontFile] of Object.entries({ ...defaultFont, ...iosFamilies }))
    addFontFamily(family, fontFile);
}

/** The browser asks the last face first, and those before it for what that one lacks. */
function addFontFamily(family: string, fontFile: number, descriptors?: FontFaceDescriptors): FontFace {
  for (const { file: systemFont, characters } of systemFonts) {
    addFontFace(family, systemFont, { ...descriptors, unicodeRange: characters });
  }
  return addFontFace(family, fontFile, descriptors);
}

function addFontFace(family: string, fontFile: number, descriptors?: FontFaceDescriptors): FontFace {
  const fontFace = new FontFace(family, `url("${Asset.fromModule(fontFile).uri}")`, descriptors);
  document.fonts.add(fontFace);
  return fontFace;
}
