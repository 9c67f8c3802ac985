export interface Size {
  width: number;
  height: number;
}

/** Position and zoom of the image behind the frame. */
export interface Placement {
  /** At 1, the image just fills the frame. */
  zoom: number;
  /** Distance from the frame's centre to the image's centre, in points. */
  x: number;
  y: number;
}

export const CENTERED_PLACEMENT: Placement = { zoom: 1, x: 0, y: 0 };
const MAX_ZOOM = 8;

const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

/** Returns how many points on the screen one pixel of the image takes. */
function getPointsPerPixel(image: Size, frame: Size, zoom: number): number {
  return zoom * Math.max(frame.width / image.width, frame.height / image.height);
}

export function getDisplaySize(image: Size, frame: Size, { zoom }: Placement): Size {
  const pointsPerPixel = getPointsPerPixel(image, frame, zoom);
  return { width: image.width * pointsPerPixel, height: image.height * pointsPerPixel };
}

/** Returns the nearest placement at which the image fills the frame. */
export function clampPlacement(image: Size, frame: Size, placement: Placement): Placement {
  const zoom = clamp(placement.zoom, 1, MAX_ZOOM);
  const displaySize = getDisplaySize(image, frame, { ...placement, zoom });
  const maxOffset = { x: (displaySize.width - frame.width) / 2, y: (displaySize.height - frame.height) / 2 };
  return {
    zoom,
    x: clamp(placement.x, -maxOffset.x, maxOffset.x),
    y: clamp(placement.y, -maxOffset.y, maxOffset.y),
  };
}

/** Returns the placement at another zoom. The point in the centre of the frame stays there. */
export function getZoomedPlacement(placement: Placement, zoom: number): Placement {
  const zoomFactor = clamp(zoom, 1, MAX_ZOOM) / placement.zoom;
  return { zoom: placement.zoom * zoomFactor, x: placement.x * zoomFactor, y: placement.y * zoomFactor };
}

/** Returns the part of the image that is visible in the frame, in pixels. */
export function getCropArea(image: Size, frame: Size, { zoom, x, y }: Placement) {
  const pointsPerPixel = getPointsPerPixel(image, frame, zoom);
  const width = clamp(Math.round(frame.width / pointsPerPixel), 1, image.width);
  const height = clamp(Math.round(frame.height / pointsPerPixel), 1, image.height);
  return {
    originX: clamp(Math.round((image.width - width) / 2 - x / pointsPerPixel), 0, image.width - width),
    originY: clamp(Math.round((image.height - height) / 2 - y / pointsPerPixel), 0, image.height - height),
    width,
    height,
  };
}

/**
 * Returns the sizes to which an image has to be resized one after the other. Each step at most halves it, because Android
 * would leave out pixels otherwise. Small images would then look jagged.
 */
export function getResizeSteps(from: Size, to: Size): Size[] {
  const doubled = { width: 2 * to.width, height: 2 * to.height };
  if (from.width <= doubled.width && from.height <= doubled.height) return [to];
  return [...getResizeSteps(from, doubled), to];
}
