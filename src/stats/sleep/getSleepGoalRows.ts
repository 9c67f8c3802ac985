const hourOptions = [4, 5, 6, 7, 8, 9, 10, 11, 12];
const minuteOptions = [0, 10, 20, 30, 40, 50];

/**
 * The rows to choose a goal from. A watch may have one that is not offered, such as 7 hours and 25 minutes: it has a
 * row of its own then, and stays unless another is chosen.
 */
export function getSleepGoalRows(goalMinutes: number) {
  return {
    hours: createRows(hourOptions, Math.floor(goalMinutes / 60)),
    minutes: createRows(minuteOptions, goalMinutes % 60),
  };
}

function createRows(options: readonly number[], initialValue: number) {
  const values = options.includes(initialValue) ? options : [...options, initialValue].sort((a, b) => a - b);
  return { rows: values.map(String), initialValue };
}
