/** Returns the index that a row has reached after it was dragged by this distance. Rows can have different heights. */
export function getTargetIndex(heights: readonly number[], fromIndex: number, distance: number): number {
  const direction = Math.sign(distance);
  let remainingDistance = Math.abs(distance);
  let index = fromIndex;
  for (;;) {
    const nextHeight = heights[index + direction];
    // The next row moves as soon as half of it is covered.
    if (direction === 0 || nextHeight === undefined || remainingDistance < nextHeight / 2) return index;
    remainingDistance -= nextHeight;
    index += direction;
  }
}

/** Returns the distance that the row at `index` has to move when a row is dragged from `fromIndex` to `toIndex`. */
export function getRowShift(
  heights: readonly number[],
  index: number,
  fromIndex: number,
  toIndex: number,
): number {
  const height = heights[fromIndex] ?? 0;
  if (index === fromIndex) {
    const passedHeights =
      fromIndex < toIndex ? heights.slice(fromIndex + 1, toIndex + 1) : heights.slice(toIndex, fromIndex);
    return (
      Math.sign(toIndex - fromIndex) * passedHeights.reduce((sum, passedHeight) => sum + passedHeight, 0)
    );
  }
  if (index > fromIndex && index <= toIndex) return -height;
  return index < fromIndex && index >= toIndex ? height : 0;
}

/** Returns the items with one of them moved to another position. */
export function moveItem<Item>(items: readonly Item[], fromIndex: number, toIndex: number): Item[] {
  const otherItems = items.filter((_, index) => index !== fromIndex);
  return [
    ...otherItems.slice(0, toIndex),
    ...items.slice(fromIndex, fromIndex + 1),
    ...otherItems.slice(toIndex),
  ];
}
