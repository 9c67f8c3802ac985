/** The place that a row has reached which was dragged from `from` by `distance`; rows can differ in height. */
export function placeReached(heights: readonly number[], from: number, distance: number): number {
  const step = Math.sign(distance);
  let left = Math.abs(distance);
  let place = from;
  for (;;) {
    const next = heights[place + step];
    // A neighbour makes way as soon as half of it is covered.
    if (step === 0 || next === undefined || left < next / 2) return place;
    left -= next;
    place += step;
  }
}

/** How far the row at `index` stands from its own place while the one from `from` is held over `to`. */
export function shiftOf(heights: readonly number[], index: number, from: number, to: number): number {
  const height = heights[from] ?? 0;
  if (index === from) {
    const passed = from < to ? heights.slice(from + 1, to + 1) : heights.slice(to, from);
    return Math.sign(to - from) * passed.reduce((sum, each) => sum + each, 0);
  }
  if (index > from && index <= to) return -height;
  return index < from && index >= to ? height : 0;
}

/** The same items, with one of them at another place. */
export function moved<Item>(items: readonly Item[], from: number, to: number): Item[] {
  const others = items.filter((_, index) => index !== from);
  return [...others.slice(0, to), ...items.slice(from, from + 1), ...others.slice(to)];
}
