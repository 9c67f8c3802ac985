/** What is not to be disturbed: a workout with the phone, a file on its way to a watch. */
type Activity = 'workout' | 'transfer';

const runningActivities = new Set<{ activity: Activity }>();
let endCallbacks: (() => void)[] = [];

/** Notes it until the function that it gives is called. */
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

/** Without a name: any of them. */
export function isActivityRunning(activity?: Activity): boolean {
  return [...runningActivities].some((entry) => !activity || entry.activity === activity);
}

/** Resolves at once where nothing runs. */
export async function waitForActivityEnd(activity?: Activity): Promise<void> {
  while (isActivityRunning(activity)) await new Promise<void>((resolve) => endCallbacks.push(resolve));
}
