import type { ImageTheme } from '../../theme/imageTheme';

/** A pin for the start of a route, or a disc for the current position or the end of a route. */
export type MarkerType = 'start' | 'position';

/** Image of each marker, its size, and the point of the image that is placed on the position. */
const MARKER_STYLES = {
  start: { imageKey: 'mapStartIcon', anchor: 'bottom', size: { width: 32, height: 40 } },
  position: { imageKey: 'mapCurrentPositionIcon', anchor: 'center', size: { width: 28, height: 28 } },
} as const satisfies Record<MarkerType, { imageKey: keyof ImageTheme; anchor: string; size: object }>;

export function getMarkerStyle(type: MarkerType, images: ImageTheme) {
  const { imageKey, anchor, size } = MARKER_STYLES[type];
  return { image: images[imageKey], anchor, size };
}
