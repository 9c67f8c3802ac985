/** What is not to be disturbed: a workout with the phone, a file on its way to a watch. */
type Activity = 'workout' | 'transfer';

const running = new Set<{ activity: Activity }>();
let waiting: (() => void)[] = [];

/** Notes it until the function that it gives is called. */
export function startActivity(activity: Activity): () => void {
  const entry = { activity };
  running.add(entry);
  return () => {
    running.delete(entry);
    const told = waiting;
    waiting = [];
    for (const tell of told) tell();
  };
}

/** Without a name: any of them. */
export function isActivityRunning(activity?: Activity): boolean {
  return [...running].some((entry) => !activity || entry.activity === activity);
}

/** Resolves at once where nothing runs. */
export async function waitForActivityEnd(activity?: Activity): Promise<void> {
  while (isActivityRunning(activity)) await new Promise<void>((resolve) => waiting.push(resolve));
}
