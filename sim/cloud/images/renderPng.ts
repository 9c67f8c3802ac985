import { Resvg } from '@resvg/resvg-js';

const imageCache = new Map<string, Buffer>();

/** Returns an image as PNG. Each image is rendered only once. */
export function renderPng(cacheKey: string, createSvg: () => string): Buffer {
  const cachedImage = imageCache.get(cacheKey);
  if (cachedImage) return cachedImage;
  const image = new Resvg(createSvg(), { font: { loadSystemFonts: false } }).render().asPng();
  imageCache.set(cacheKey, image);
  return image;
}
