const hourOptions = [4, 5, 6, 7, 8, 9, 10, 11, 12];
const minuteOptions = [0, 10, 20, 30, 40, 50];

/**
 * Returns the rows for the wheels that set the sleep goal. If the watch has a goal that isn't among the options, such
 * as 7 hours and 25 minutes, it gets a row of its own. That way, it only changes if the user selects another value.
 */
export function getSleepGoalWheels(goalMinutes: number) {
  return {
    hours: createWheel(hourOptions, Math.floor(goalMinutes / 60)),
    minutes: createWheel(minuteOptions, goalMinutes % 60),
  };
}

function createWheel(options: readonly number[], initialValue: number) {
  const values = options.includes(initialValue) ? options : [...options, initialValue].sort((a, b) => a - b);
  return { rows: values.map(String), initialValue };
}
