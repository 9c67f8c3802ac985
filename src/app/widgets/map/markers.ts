import type { ImageTheme } from '../../theme/imageTheme';

/** A pin where a way begins, a disc where somebody is or where it ended. */
export type MarkerType = 'start' | 'position';

/** The point of the picture that stands on the position, and the picture's measures. */
const MARKER_STYLES = {
  start: { imageKey: 'mapStartIcon', anchor: 'bottom', size: { width: 32, height: 40 } },
  position: { imageKey: 'mapCurrentPositionIcon', anchor: 'center', size: { width: 28, height: 28 } },
} as const satisfies Record<MarkerType, { imageKey: keyof ImageTheme; anchor: string; size: object }>;

export function getMarkerStyle(type: MarkerType, images: ImageTheme) {
  const { imageKey, anchor, size } = MARKER_STYLES[type];
  return { image: images[imageKey], anchor, size };
}
