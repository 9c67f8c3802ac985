const within = (part: number) => Math.min(1, Math.max(0, part));

/** A thumb that the user slides along a way, from 0 at its start to 1 at its end. All measures are in points. */
export interface Way {
  length: number;
  thumb: number;
}

/** Where the thumb's near edge stands. */
export function thumbStart({ length, thumb }: Way, part: number): number {
  return (length - thumb) * part;
}

/** How far along, from 0 at the left or at the top to 1 at the other end. */
export interface Point {
  x: number;
  y: number;
}

/** Who takes hold of the thumb moves it from where it is; a touch beside it brings it there. */
export function pointAtTouch(field: Record<keyof Point, Way>, thumb: Point, touch: Point): Point {
  const isHeld = isOnThumb(field.x, thumb.x, touch.x) && isOnThumb(field.y, thumb.y, touch.y);
  return isHeld ? thumb : { x: within(touch.x / field.x.length), y: within(touch.y / field.y.length) };
}

function isOnThumb(way: Way, part: number, touch: number): boolean {
  const start = thumbStart(way, part);
  return touch >= start && touch <= start + way.thumb;
}

export function partAfter({ length }: Way, start: number, distance: number): number {
  return within(start + distance / length);
}
