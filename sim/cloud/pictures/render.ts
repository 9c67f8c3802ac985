import { Resvg } from '@resvg/resvg-js';

const drawn = new Map<string, Buffer>();

/** A picture as PNG, drawn when it is first asked for. */
export function png(name: string, svg: () => string): Buffer {
  const known = drawn.get(name);
  if (known) return known;
  const picture = new Resvg(svg(), { font: { loadSystemFonts: false } }).render().asPng();
  drawn.set(name, picture);
  return picture;
}
