/** An activity that must not be interrupted: a workout with the phone, or sending a file to a watch. */
type Activity = 'workout' | 'transfer';

const runningActivities = new Set<{ activity: Activity }>();
let endCallbacks: (() => void)[] = [];

/** Marks an activity as running. Returns a function that ends it. */
export function startActivity(activity: Activity): () => void {
  const runningActivity = { activity };
  runningActivities.add(runningActivity);
  return () => {
    runningActivities.delete(runningActivity);
    const callbacks = endCallbacks;
    endCallbacks = [];
    for (const callback of callbacks) callback();
  };
}

/** Whether the given activity is running. If it's missing, whether any activity is. */
export function isActivityRunning(activity?: Activity): boolean {
  return [...runningActivities].some((entry) => !activity || entry.activity === activity);
}

/** Waits until no such activity is running. */
export async function waitForActivityEnd(activity?: Activity): Promise<void> {
  while (isActivityRunning(activity)) await new Promise<void>((resolve) => endCallbacks.push(resolve));
}
