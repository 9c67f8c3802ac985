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

/** Who takes hold of the thumb moves it from where it is; a touch beside it brings it there. */
export function partAtTouch(way: Way, part: number, touch: number): number {
  const start = thumbStart(way, part);
  return touch >= start && touch <= start + way.thumb ? part : within(touch / way.length);
}

export function partAfter({ length }: Way, start: number, distance: number): number {
  return within(start + distance / length);
}
