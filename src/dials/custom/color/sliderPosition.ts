const clampFraction = (fraction: number) => Math.min(1, Math.max(0, fraction));

/**
 * One dimension of a slider. Lengths are in points. The position of the thumb is a fraction from 0 (start) to 1 (end).
 */
export interface SliderAxis {
  length: number;
  thumbSize: number;
}

/** Returns the distance between the start of the axis and the thumb. */
export function getThumbOffset({ length, thumbSize }: SliderAxis, fraction: number): number {
  return (length - thumbSize) * fraction;
}

/** A position on the slider. 0 is left or top, and 1 is right or bottom. */
export interface Point {
  x: number;
  y: number;
}

/**
 * Returns the position where a drag begins. A touch on the thumb doesn't move it. A touch next to it moves it there.
 */
export function getPointAtTouch(
  axes: Record<keyof Point, SliderAxis>,
  thumbPoint: Point,
  touch: Point,
): Point {
  const isTouchOnThumb = isOnThumb(axes.x, thumbPoint.x, touch.x) && isOnThumb(axes.y, thumbPoint.y, touch.y);
  return isTouchOnThumb
    ? thumbPoint
    : { x: clampFraction(touch.x / axes.x.length), y: clampFraction(touch.y / axes.y.length) };
}

function isOnThumb(axis: SliderAxis, fraction: number, touchOffset: number): boolean {
  const thumbOffset = getThumbOffset(axis, fraction);
  return touchOffset >= thumbOffset && touchOffset <= thumbOffset + axis.thumbSize;
}

export function getFractionAfterDrag(
  { length }: SliderAxis,
  startFraction: number,
  distance: number,
): number {
  return clampFraction(startFraction + distance / length);
}
