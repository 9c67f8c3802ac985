import { measureText } from './chart/measureText';

interface TextSizing {
  fontSize?: number;
  letterSpacing?: number;
}

/** A size at which a few words fit into one line, and not more than the usual one. */
export function getTextFontSize(
  text: string,
  { fontSize = 12, letterSpacing = 0 }: TextSizing,
  maxWidth: number,
): number {
  const { width } = measureText(text, `${fontSize}px`);
  const availableShare = (maxWidth - letterSpacing * text.length) / width;
  // Some browsers draw the letters of a broken size as wide as those of the next whole one.
  return availableShare < 1 ? Math.floor(fontSize * availableShare) : fontSize;
}
