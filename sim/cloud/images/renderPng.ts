import { Resvg } from '@resvg/resvg-js';

const imagesByName = new Map<string, Buffer>();

/** A picture as PNG, drawn when it is first asked for. */
export function renderPng(name: string, createSvg: () => string): Buffer {
  const cachedImage = imagesByName.get(name);
  if (cachedImage) return cachedImage;
  const image = new Resvg(createSvg(), { font: { loadSystemFonts: false } }).render().asPng();
  imagesByName.set(name, image);
  return image;
}
