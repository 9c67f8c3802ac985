const offeredHours = [4, 5, 6, 7, 8, 9, 10, 11, 12];
const offeredMinutes = [0, 10, 20, 30, 40, 50];

/**
 * The rows to choose a goal from. A watch may have one that is not offered, such as 7 hours and 25 minutes: it has a
 * row of its own then, and stays unless another is chosen.
 */
export function sleepGoalRows(goal: number) {
  return {
    hours: rows(offeredHours, Math.floor(goal / 60)),
    minutes: rows(offeredMinutes, goal % 60),
  };
}

function rows(offered: readonly number[], start: number) {
  const values = offered.includes(start) ? offered : [...offered, start].sort((a, b) => a - b);
  return { rows: values.map(String), start };
}
