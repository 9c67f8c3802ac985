import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { createContext, runInContext } from 'node:vm';
import { phoneBundlesFolder } from '../../tools/buildApp';
import { clockOffsetMs, moveClock } from '../../tools/testClock';
import { getText, type NativeView, NativeViews } from './NativeViews';
import { createExpoGlobals, createReactNativeModules, withNoOpDefaults } from './nativeModules';

/** Timeout in milliseconds, long enough for a busy machine. */
const TIMEOUT_MS = 60_000;
/** Minimum time between two taps, because the app ignores taps right after a screen change. */
const MIN_TAP_INTERVAL_MS = 500;

type CallableModule = Record<string, (...values: unknown[]) => unknown>;

/** Runs the app's bundle for phones. It only has the globals of a phone, not those of a browser. */
export class BundledApp {
  /** Uncaught errors, and those that the app has logged. */
  readonly errors: string[] = [];
  private readonly views = new NativeViews();
  private readonly callableModules = new Map<string, () => CallableModule>();
  private readonly timers = new Set<NodeJS.Timeout>();
  private readonly globals: Record<string, unknown> = {};

  constructor(platform: 'android' | 'ios', cloudPort: number) {
    const context = createContext(this.createGlobals(platform === 'ios', cloudPort));
    // Node.js adds these globals, but the JavaScript engine of a phone doesn't.
    runInContext('delete globalThis.console; delete globalThis.WebAssembly;', context);
    runInContext(`(${moveClock})(${clockOffsetMs})`, context);
    const bundleFolder = join(phoneBundlesFolder, '_expo/static/js', platform);
    const [fileName = ''] = readdirSync(bundleFolder);
    runInContext(readFileSync(join(bundleFolder, fileName), 'utf8'), context, fileName);
    this.callModule('AppRegistry', 'runApplication', 'main', { rootTag: 1, initialProps: {}, fabric: true });
  }

  /** Waits for a view with this text, label or placeholder. */
  waitForView(name: string, typePattern = /./): Promise<NativeView> {
    return this.waitUntilFound(name, () =>
      this.views.all.findLast(
        (view) => typePattern.test(view.type) && getAccessibleNames(view).includes(name),
      ),
    );
  }

  /** Waits until the app has moved the focus of the screen reader to this text. */
  async waitForScreenReaderFocus(text: string): Promise<void> {
    await this.waitUntilFound(
      text,
      () => this.views.screenReaderFocus && getText(this.views.screenReaderFocus).includes(text),
    );
  }

  async tap(name: string): Promise<void> {
    const view = await this.waitForView(name);
    const touchPoint = { identifier: 0, target: view.tag, pageX: 1, pageY: 1, timestamp: performance.now() };
    const touchEvent = { ...touchPoint, changedTouches: [touchPoint] };
    this.views.sendEvent(view, 'topTouchStart', { ...touchEvent, touches: [touchPoint] });
    this.views.sendEvent(view, 'topTouchEnd', { ...touchEvent, touches: [] });
    await wait(MIN_TAP_INTERVAL_MS);
  }

  /** Activates a view like Android's keyboard and switch access do. They only reach focusable views. */
  async activateWithKeyboard(name: string): Promise<void> {
    const view = await this.waitForView(name, /^RCTView$/);
    if (view.props.focusable) this.views.sendEvent(view, 'topClick');
    await wait(MIN_TAP_INTERVAL_MS);
  }

  async enterText(fieldName: string, text: string): Promise<void> {
    this.views.sendEvent(await this.waitForView(fieldName, /TextInput/), 'topChange', {
      text,
      eventCount: 1,
    });
  }

  /** Moves the app to the background or back. Its timers continue, like those of a workout on a phone. */
  setState(state: 'active' | 'background'): void {
    this.emit('appStateDidChange', { app_state: state });
  }

  /** Counts for a while how often the app changes its views. */
  async countViewChanges(durationMs: number): Promise<number> {
    const { changeCount } = this.views;
    await wait(durationMs);
    return this.views.changeCount - changeCount;
  }

  close(): void {
    for (const timer of this.timers) clearTimeout(timer);
  }

  private async waitUntilFound<Found>(name: string, find: () => Found | undefined): Promise<Found> {
    const deadline = Date.now() + TIMEOUT_MS;
    while (Date.now() < deadline) {
      const result = find();
      if (result) return result;
      await wait(100);
    }
    throw new Error(`"${name}" did not appear. ${this.errors.join('\n')}`);
  }

  private callModule(moduleName: string, method: string, ...args: unknown[]): void {
    this.callableModules
      .get(moduleName)?.()
      [method]?.(...args);
  }

  /** Sends an event of the native side. The app adds `__rctDeviceEventEmitter` to its globals when it starts. */
  private readonly emit = (event: string, data: unknown) =>
    (this.globals.__rctDeviceEventEmitter as CallableModule | undefined)?.emit?.(event, data);

  private createGlobals(isIos: boolean, cloudPort: number): object {
    const startTimer = (callback: (...values: unknown[]) => void, delay?: number, ...values: unknown[]) => {
      const timer = setTimeout(callback, delay, ...values);
      this.timers.add(timer);
      return timer;
    };
    const environment = { isIos, cloudPort, emit: this.emit };
    return Object.assign(this.globals, {
      setTimeout: startTimer,
      clearTimeout,
      setInterval: (callback: () => void, delay: number) => {
        const timer = setInterval(callback, delay);
        this.timers.add(timer);
        return timer;
      },
      clearInterval,
      requestAnimationFrame: (callback: (time: number) => void) =>
        startTimer(() => callback(performance.now()), 16),
      cancelAnimationFrame: clearTimeout,
      TextEncoder,
      atob,
      btoa,
      nativePerformanceNow: () => performance.now(),
      nativeLoggingHook: () => {},
      nativeModuleProxy: createReactNativeModules(environment),
      nativeFabricUIManager: withNoOpDefaults(this.views.uiManager),
      nativeRuntimeScheduler: createScheduler(startTimer),
      expo: createExpoGlobals(environment),
      RN$Bridgeless: true,
      RN$registerCallableModule: (name: string, module: () => CallableModule) =>
        this.callableModules.set(name, module),
      RN$handleException: (error: Error) => {
        this.errors.push(String(error.stack));
        return true;
      },
      RN$LegacyInterop_UIManager_getConstants: () => ({}),
      RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
      __nativeComponentRegistry__hasComponent: (name: string) => name !== 'SignWithApple',
      HermesInternal: { hasPromise: () => true },
    });
  }
}

const getAccessibleNames = (view: NativeView) => [
  view.props.accessibilityLabel,
  view.props.placeholder,
  getText(view),
];

/** Returns a scheduler that runs React's work with timers. */
function createScheduler(startTimer: (callback: () => void) => unknown): object {
  type Callback = (didTimeout: boolean) => Callback | undefined;
  interface Task {
    isCancelled?: boolean;
  }
  const schedule = (task: Task, callback: Callback) =>
    startTimer(() => {
      const continuation = task.isCancelled ? undefined : callback(false);
      if (continuation) schedule(task, continuation);
    });
  return {
    unstable_NormalPriority: 3,
    unstable_scheduleCallback: (_priority: number, callback: Callback) => {
      const task: Task = {};
      schedule(task, callback);
      return task;
    },
    unstable_cancelCallback: (task: Task) => {
      task.isCancelled = true;
    },
    unstable_shouldYield: () => false,
    unstable_requestPaint: () => {},
    unstable_now: () => performance.now(),
    unstable_getCurrentPriorityLevel: () => 3,
  };
}
