import type { ImageTheme } from '../../theme/imageTheme';

/** A pin where a way begins, a disc where somebody is or where it ended. */
export type MarkerKind = 'start' | 'position';

/** The point of the picture that stands on the position, and the picture's measures. */
const LOOKS = {
  start: { slot: 'mapStartIcon', anchor: 'bottom', size: { width: 32, height: 40 } },
  position: { slot: 'mapCurrentPositionIcon', anchor: 'center', size: { width: 28, height: 28 } },
} as const satisfies Record<MarkerKind, { slot: keyof ImageTheme; anchor: string; size: object }>;

export function markerLook(kind: MarkerKind, images: ImageTheme) {
  const { slot, anchor, size } = LOOKS[kind];
  return { picture: images[slot], anchor, size };
}
