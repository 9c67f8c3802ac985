import { Resvg } from '@resvg/resvg-js';

const imagesByName = new Map<string, Buffer>();

/** Returns an image as PNG. Each image is rendered only once. */
export function renderPng(name: string, createSvg: () => string): Buffer {
  const cachedImage = imagesByName.get(name);
  if (cachedImage) return cachedImage;
  const image = new Resvg(createSvg(), { font: { loadSystemFonts: false } }).render().asPng();
  imagesByName.set(name, image);
  return image;
}
