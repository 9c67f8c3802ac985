/** The place that a row has reached which was dragged from `from` by `distance`; rows can differ in height. */
export function getTargetIndex(heights: readonly number[], from: number, distance: number): number {
  const direction = Math.sign(distance);
  let remainingDistance = Math.abs(distance);
  let index = from;
  for (;;) {
    const nextHeight = heights[index + direction];
    // A neighbour makes way as soon as half of it is covered.
    if (direction === 0 || nextHeight === undefined || remainingDistance < nextHeight / 2) return index;
    remainingDistance -= nextHeight;
    index += direction;
  }
}

/** How far the row at `index` stands from its own place while the one from `from` is held over `to`. */
export function getRowShift(heights: readonly number[], index: number, from: number, to: number): number {
  const height = heights[from] ?? 0;
  if (index === from) {
    const passedHeights = from < to ? heights.slice(from + 1, to + 1) : heights.slice(to, from);
    return Math.sign(to - from) * passedHeights.reduce((sum, passedHeight) => sum + passedHeight, 0);
  }
  if (index > from && index <= to) return -height;
  return index < from && index >= to ? height : 0;
}

/** The same items, with one of them at another place. */
export function moveItem<Item>(items: readonly Item[], from: number, to: number): Item[] {
  const otherItems = items.filter((_, index) => index !== from);
  return [...otherItems.slice(0, to), ...items.slice(from, from + 1), ...otherItems.slice(to)];
}
