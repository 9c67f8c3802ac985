import { Asset } from 'expo-asset';
import { useInsertionEffect } from 'react';
import { fallbackFonts } from './fallbackFonts';
import { defaultFont, themeFonts } from './fontFiles';

const defaultFontFile = defaultFont.noto_sans;

/** Fonts that are installed on every iPhone, but not in browsers. */
const iosFamilies = { Avenir: defaultFontFile, 'PingFang SC': defaultFontFile };

/** Use the same font file for all weights. Otherwise browsers would make a medium font bolder for the weight "600". */
const allWeights = '100 900';

/**
 * Adds the app's fonts to the browser, before any text is measured. Always returns true, because the app doesn't wait
 * until they have been downloaded.
 */
export function useFonts(): boolean {
  useInsertionEffect(addFonts, []);
  return true;
}

/** Starts to load the fonts at once, so that texts don't change their appearance when a font is first needed. */
function addFonts(): void {
  for (const [family, fontFile] of Object.entries(themeFonts)) {
    const fontFace = addFontFamily(family, fontFile, { weight: allWeights });
    fontFace.load().catch(() => {});
  }
  for (const [family, fontFile] of Object.entries({ ...defaultFont, ...iosFamilies }))
    addFontFamily(family, fontFile);
}

/**
 * Adds a font family. The app's own font has to be added last, because browsers try the latest font first. They use the
 * earlier ones only for characters that it lacks.
 */
function addFontFamily(family: string, fontFile: number, descriptors?: FontFaceDescriptors): FontFace {
  for (const { file: fallbackFont, characters } of fallbackFonts) {
    addFontFace(family, fallbackFont, { ...descriptors, unicodeRange: characters });
  }
  return addFontFace(family, fontFile, descriptors);
}

function addFontFace(family: string, fontFile: number, descriptors?: FontFaceDescriptors): FontFace {
  const fontFace = new FontFace(family, `url("${Asset.fromModule(fontFile).uri}")`, descriptors);
  document.fonts.add(fontFace);
  return fontFace;
}
