/** Returns the index that a row has reached after it was dragged by this distance. Rows can have different heights. */
export function getTargetIndex(heights: readonly number[], from: number, distance: number): number {
  const direction = Math.sign(distance);
  let remainingDistance = Math.abs(distance);
  let index = from;
  for (;;) {
    const nextHeight = heights[index + direction];
    // The next row moves as soon as half of it is covered.
    if (direction === 0 || nextHeight === undefined || remainingDistance < nextHeight / 2) return index;
    remainingDistance -= nextHeight;
    index += direction;
  }
}

/** Returns the distance that the row at `index` has to move when a row is dragged from index `from` to index `to`. */
export function getRowShift(heights: readonly number[], index: number, from: number, to: number): number {
  const height = heights[from] ?? 0;
  if (index === from) {
    const passedHeights = from < to ? heights.slice(from + 1, to + 1) : heights.slice(to, from);
    return Math.sign(to - from) * passedHeights.reduce((sum, passedHeight) => sum + passedHeight, 0);
  }
  if (index > from && index <= to) return -height;
  return index < from && index >= to ? height : 0;
}

/** Returns the items with one of them moved to another position. */
export function moveItem<Item>(items: readonly Item[], from: number, to: number): Item[] {
  const otherItems = items.filter((_, index) => index !== from);
  return [...otherItems.slice(0, to), ...items.slice(from, from + 1), ...otherItems.slice(to)];
}
