const clampFraction = (fraction: number) => Math.min(1, Math.max(0, fraction));

/** A thumb that the user slides along a way, from 0 at its start to 1 at its end. All measures are in points. */
export interface SliderAxis {
  length: number;
  thumbSize: number;
}

/** Where the thumb's near edge stands. */
export function getThumbOffset({ length, thumbSize }: SliderAxis, fraction: number): number {
  return (length - thumbSize) * fraction;
}

/** How far along, from 0 at the left or at the top to 1 at the other end. */
export interface Point {
  x: number;
  y: number;
}

/** Who takes hold of the thumb moves it from where it is; a touch beside it brings it there. */
export function getPointAtTouch(
  axes: Record<keyof Point, SliderAxis>,
  thumbPoint: Point,
  touch: Point,
): Point {
  const isHeld = isOnThumb(axes.x, thumbPoint.x, touch.x) && isOnThumb(axes.y, thumbPoint.y, touch.y);
  return isHeld
    ? thumbPoint
    : { x: clampFraction(touch.x / axes.x.length), y: clampFraction(touch.y / axes.y.length) };
}

function isOnThumb(axis: SliderAxis, fraction: number, touch: number): boolean {
  const thumbOffset = getThumbOffset(axis, fraction);
  return touch >= thumbOffset && touch <= thumbOffset + axis.thumbSize;
}

export function getFractionAfterDrag(
  { length }: SliderAxis,
  startFraction: number,
  distance: number,
): number {
  return clampFraction(startFraction + distance / length);
}
