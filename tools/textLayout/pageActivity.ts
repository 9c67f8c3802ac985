declare global {
  /** Number of the page's requests and short timers that haven't ended yet. */
  var pendingTaskCount: number;
  var startUncountedTimer: (task: (value: unknown) => void, delay: number) => unknown;
}

/**
 * Runs in each page before the app starts. Counts the pending requests and short timers, and shortens these timers. The
 * app uses them to wait for the end of animations.
 */
export function countPendingTasks(): void {
  const MAX_COUNTED_DELAY_MS = 900;
  const MAX_SHORTENED_DELAY_MS = 1500;
  const SPEED = 6;
  const { now } = Date;
  const startTime = now();
  Date.now = () => startTime + (now() - startTime) * SPEED;

  const { setTimeout: startTimer, clearTimeout: stopTimer, fetch: sendRequest } = globalThis;
  const { send } = XMLHttpRequest.prototype;
  const countedTimers = new Set<unknown>();
  let requestCount = 0;
  const updateCount = () => {
    globalThis.pendingTaskCount = requestCount + countedTimers.size;
  };
  const addRequests = (difference: number) => {
    requestCount += difference;
    updateCount();
  };
  updateCount();
  globalThis.startUncountedTimer = startTimer;

  XMLHttpRequest.prototype.send = function sendAndCount(body) {
    addRequests(1);
    this.addEventListener('loadend', () => addRequests(-1));
    send.call(this, body);
  };
  globalThis.fetch = async (...args) => {
    addRequests(1);
    return sendRequest(...args).finally(() => addRequests(-1));
  };
  globalThis.setTimeout = ((task: () => void, delay = 0, ...args: []) => {
    if (delay > MAX_SHORTENED_DELAY_MS) return startTimer(task, delay, ...args);
    if (delay > MAX_COUNTED_DELAY_MS) return startTimer(task, delay / SPEED, ...args);
    const timer = startTimer(() => {
      countedTimers.delete(timer);
      updateCount();
      task(...args);
    }, delay / SPEED);
    countedTimers.add(timer);
    updateCount();
    return timer;
  }) as typeof setTimeout;
  globalThis.clearTimeout = (timer) => {
    stopTimer(timer as number);
    countedTimers.delete(timer);
    updateCount();
  };
}

/**
 * Runs in the page. Waits until the app has loaded all data and fonts, and its content hasn't changed for a moment.
 * Returns false if that takes too long.
 */
export async function waitUntilIdle({
  idleMs,
  timeoutMs,
}: {
  idleMs: number;
  timeoutMs: number;
}): Promise<boolean> {
  const start = performance.now();
  let lastChange = start;
  const updateLastChange = () => {
    lastChange = performance.now();
  };
  const observer = new MutationObserver(updateLastChange);
  observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true });
  while (performance.now() - lastChange < idleMs && performance.now() - start < timeoutMs) {
    await new Promise((resolve) => globalThis.startUncountedTimer(resolve, 25));
    const isLoading =
      document.fonts.status === 'loading' || document.querySelector('[role="progressbar"][aria-label]');
    if (globalThis.pendingTaskCount > 0 || isLoading) updateLastChange();
  }
  observer.disconnect();
  return performance.now() - start < timeoutMs;
}
