import type { BrowserContext, Page } from 'playwright-core';

/** How many times faster the time of the app runs. */
const SPEED = 6;
/** Timers up to this delay run faster. Longer ones are usually timeouts, and the machine may be busy. */
const MAX_SHORTENED_DELAY_MS = 1500;
/**
 * Timers up to this delay are usually the end of an animation, so the check waits for them. Some longer ones start again
 * and again.
 */
const MAX_AWAITED_DELAY_MS = 900;

const POLL_INTERVAL_MS = 30;
/** Number of frames without a change after which the page counts as idle. */
const IDLE_FRAMES = 3;
/** Some screens always change, for example a running workout on a busy machine. */
const IDLE_TIMEOUT_MS = 8000;

declare global {
  /** Number of requests and short timers that haven't ended yet. */
  var pendingTaskCount: number;
  /** The browser's own function, whose timers aren't counted. */
  var startSystemTimer: typeof setTimeout;
}

/** Makes the app run faster, and prepares its pages for `waitUntilIdle`. */
export async function speedUpPages(context: BrowserContext): Promise<void> {
  await context.addInitScript(speedUpTime, { speed: SPEED, maxDelay: MAX_SHORTENED_DELAY_MS });
  await context.addInitScript(countPendingTasks, MAX_AWAITED_DELAY_MS);
}

/** Runs in the page. */
function speedUpTime({ speed, maxDelay }: { speed: number; maxDelay: number }): void {
  const { now } = Date;
  const startTime = now();
  Date.now = () => startTime + (now() - startTime) * speed;
  const startTimer = globalThis.setTimeout;
  globalThis.startSystemTimer = startTimer;
  globalThis.setTimeout = ((task: () => void, delay = 0, ...args: []) =>
    startTimer(task, delay > maxDelay ? delay : delay / speed, ...args)) as typeof setTimeout;
}

/** Runs in the page. */
function countPendingTasks(maxDelay: number): void {
  const pendingTasks = new Set<unknown>();
  const addTask = (task: unknown) => {
    pendingTasks.add(task);
    globalThis.pendingTaskCount = pendingTasks.size;
  };
  const removeTask = (task: unknown) => {
    pendingTasks.delete(task);
    globalThis.pendingTaskCount = pendingTasks.size;
  };
  const { setTimeout: startTimer, clearTimeout: stopTimer, fetch: sendRequest } = globalThis;
  const { send } = XMLHttpRequest.prototype;

  globalThis.pendingTaskCount = 0;
  XMLHttpRequest.prototype.send = function sendAndCount(body) {
    addTask(this);
    this.addEventListener('loadend', () => removeTask(this));
    send.call(this, body);
  };
  globalThis.fetch = (...args) => {
    const response = sendRequest(...args);
    addTask(response);
    return response.finally(() => removeTask(response));
  };
  globalThis.setTimeout = ((task: () => void, delay = 0, ...args: []) => {
    if (delay > maxDelay) return startTimer(task, delay, ...args);
    const runTask = () => {
      removeTask(timer);
      task(...args);
    };
    const timer = startTimer(runTask, delay);
    addTask(timer);
    return timer;
  }) as typeof setTimeout;
  globalThis.clearTimeout = (timer) => {
    stopTimer(timer as number);
    removeTask(timer);
  };
}

const idleOptions = { interval: POLL_INTERVAL_MS, frames: IDLE_FRAMES, timeout: IDLE_TIMEOUT_MS };

/** Waits until the app has loaded all data and fonts, and all animations have ended. */
export const waitUntilIdle = (page: Page): Promise<void> => page.evaluate(waitForIdleFrames, idleOptions);

/** Runs in the page. */
async function waitForIdleFrames({ interval, frames, timeout }: typeof idleOptions): Promise<void> {
  const endTime = performance.now() + timeout;
  let idleFrames = 0;
  const restart = () => {
    idleFrames = 0;
  };
  const observer = new MutationObserver(restart);
  observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true });
  while (idleFrames < frames && performance.now() < endTime) {
    await new Promise((resolve) => globalThis.startSystemTimer(resolve, interval));
    await new Promise(requestAnimationFrame);
    idleFrames++;
    const isLoading =
      document.fonts.status === 'loading' || document.querySelector('[role="progressbar"][aria-label]');
    if (globalThis.pendingTaskCount > 0 || isLoading) restart();
  }
  observer.disconnect();
}
