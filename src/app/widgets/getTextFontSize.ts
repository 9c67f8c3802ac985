import { measureText } from './chart/measureText';

interface Type {
  fontSize?: number;
  letterSpacing?: number;
}

/** A size at which a few words fit into one line, and not more than the usual one. */
export function getTextFontSize(
  text: string,
  { fontSize = 12, letterSpacing = 0 }: Type,
  room: number,
): number {
  const { width } = measureText(text, `${fontSize}px`);
  const share = (room - letterSpacing * text.length) / width;
  // Some browsers draw the letters of a broken size as wide as those of the next whole one.
  return share < 1 ? Math.floor(fontSize * share) : fontSize;
}
