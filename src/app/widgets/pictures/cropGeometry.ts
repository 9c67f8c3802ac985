export interface Size {
  width: number;
  height: number;
}

/** How the picture lies behind the frame. */
export interface Placement {
  /** 1: the picture just fills the frame. */
  zoom: number;
  /** From the frame's centre to the picture's, in points. */
  x: number;
  y: number;
}

export const CENTRED: Placement = { zoom: 1, x: 0, y: 0 };
const LARGEST_ZOOM = 8;

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));

/** Points for each pixel of the picture. */
function scale(picture: Size, frame: Size, zoom: number): number {
  return zoom * Math.max(frame.width / picture.width, frame.height / picture.height);
}

export function shownSize(picture: Size, frame: Size, { zoom }: Placement): Size {
  const points = scale(picture, frame, zoom);
  return { width: picture.width * points, height: picture.height * points };
}

/** The nearest placement that leaves no part of the frame empty. */
export function keepFilled(picture: Size, frame: Size, wanted: Placement): Placement {
  const zoom = within(wanted.zoom, 1, LARGEST_ZOOM);
  const shown = shownSize(picture, frame, { ...wanted, zoom });
  const room = { x: (shown.width - frame.width) / 2, y: (shown.height - frame.height) / 2 };
  return { zoom, x: within(wanted.x, -room.x, room.x), y: within(wanted.y, -room.y, room.y) };
}

/** Zooms about the middle of the frame: what is there stays there. */
export function zoomTo(placement: Placement, zoom: number): Placement {
  const growth = within(zoom, 1, LARGEST_ZOOM) / placement.zoom;
  return { zoom: placement.zoom * growth, x: placement.x * growth, y: placement.y * growth };
}

/** The part of the picture that shows in the frame, in whole pixels. */
export function cropFor(picture: Size, frame: Size, { zoom, x, y }: Placement) {
  const points = scale(picture, frame, zoom);
  const width = within(Math.round(frame.width / points), 1, picture.width);
  const height = within(Math.round(frame.height / points), 1, picture.height);
  return {
    originX: within(Math.round((picture.width - width) / 2 - x / points), 0, picture.width - width),
    originY: within(Math.round((picture.height - height) / 2 - y / points), 0, picture.height - height),
    width,
    height,
  };
}
