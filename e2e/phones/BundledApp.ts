import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { createContext, runInContext } from 'node:vm';
import { phonesFolder } from '../../tools/buildApp';
import { setClockAhead, timeAhead } from '../journeyTime';
import { type NativeView, NativeViews, textOf } from './NativeViews';
import { expo, lenient, reactNativeModules } from './nativeModules';

/** As long as somebody may have to wait on a busy machine. */
const PATIENCE_MS = 60_000;
/** The app ignores a tap that follows too soon on a change of the page. */
const BETWEEN_TAPS_MS = 500;

type AppModule = Record<string, (...values: unknown[]) => unknown>;

/** The app as a phone runs it: its own bundle, among the globals that a phone has. A browser's are missing there. */
export class BundledApp {
  /** What nobody caught, and what the app has logged as an error. */
  readonly errors: string[] = [];
  private readonly views = new NativeViews();
  private readonly callable = new Map<string, () => AppModule>();
  private readonly timers = new Set<NodeJS.Timeout>();

  constructor(platform: 'android' | 'ios', cloudPort: number) {
    const context = createContext(this.globals(platform === 'ios', cloudPort));
    // Node.js brings them, a phone's engine doesn't.
    runInContext('delete globalThis.console; delete globalThis.WebAssembly;', context);
    runInContext(`(${setClockAhead})(${timeAhead})`, context);
    const folder = join(phonesFolder, '_expo/static/js', platform);
    const [name = ''] = readdirSync(folder);
    runInContext(readFileSync(join(folder, name), 'utf8'), context, name);
    this.call('AppRegistry', 'runApplication', 'main', { rootTag: 1, initialProps: {}, fabric: true });
  }

  /** Waits for a view with that text or name. */
  see(name: string, kind = /./): Promise<NativeView> {
    return this.waitFor(name, () =>
      this.views.all.findLast((view) => kind.test(view.kind) && namesOf(view).includes(name)),
    );
  }

  /** Waits until a screen reader has been led to where that stands. */
  async hear(text: string): Promise<void> {
    await this.waitFor(text, () => this.views.readerPlace && textOf(this.views.readerPlace).includes(text));
  }

  async tap(name: string): Promise<void> {
    const view = await this.see(name);
    const finger = { identifier: 0, target: view.tag, pageX: 1, pageY: 1, timestamp: performance.now() };
    const touch = { ...finger, changedTouches: [finger] };
    this.views.tell(view, 'topTouchStart', { ...touch, touches: [finger] });
    this.views.tell(view, 'topTouchEnd', { ...touch, touches: [] });
    await wait(BETWEEN_TAPS_MS);
  }

  /** As Android's keys and switches do, which reach only what can have the focus. */
  async click(name: string): Promise<void> {
    const view = await this.see(name, /^RCTView$/);
    if (view.props.focusable) this.views.tell(view, 'topClick');
    await wait(BETWEEN_TAPS_MS);
  }

  async type(name: string, text: string): Promise<void> {
    this.views.tell(await this.see(name, /TextInput/), 'topChange', { text, eventCount: 1 });
  }

  close(): void {
    for (const timer of this.timers) clearTimeout(timer);
  }

  private async waitFor<Found>(name: string, find: () => Found | undefined): Promise<Found> {
    const end = Date.now() + PATIENCE_MS;
    while (Date.now() < end) {
      const found = find();
      if (found) return found;
      await wait(100);
    }
    throw new Error(`"${name}" did not appear. ${this.errors.join('\n')}`);
  }

  private call(module: string, method: string, ...values: unknown[]): void {
    this.callable
      .get(module)?.()
      [method]?.(...values);
  }

  private globals(isIos: boolean, cloudPort: number): object {
    const context: Record<string, unknown> = {};
    const emit = (event: string, body: unknown) =>
      (context.__rctDeviceEventEmitter as AppModule | undefined)?.emit?.(event, body);
    const later = (run: (...values: unknown[]) => void, delay?: number, ...values: unknown[]) => {
      const timer = setTimeout(run, delay, ...values);
      this.timers.add(timer);
      return timer;
    };
    const around = { isIos, cloudPort, emit };
    return Object.assign(context, {
      setTimeout: later,
      clearTimeout,
      setInterval: (run: () => void, delay: number) => {
        const timer = setInterval(run, delay);
        this.timers.add(timer);
        return timer;
      },
      clearInterval,
      requestAnimationFrame: (run: (time: number) => void) => later(() => run(performance.now()), 16),
      cancelAnimationFrame: clearTimeout,
      TextEncoder,
      atob,
      btoa,
      nativePerformanceNow: () => performance.now(),
      nativeLoggingHook: () => {},
      nativeModuleProxy: reactNativeModules(around),
      nativeFabricUIManager: lenient(this.views.manager),
      nativeRuntimeScheduler: scheduler(later),
      expo: expo(around),
      RN$Bridgeless: true,
      RN$registerCallableModule: (name: string, module: () => AppModule) => this.callable.set(name, module),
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

const namesOf = (view: NativeView) => [view.props.accessibilityLabel, view.props.placeholder, textOf(view)];

/** What React does next. */
function scheduler(later: (run: () => void) => unknown): object {
  type Work = (isLate: boolean) => Work | undefined;
  interface Task {
    isCancelled?: boolean;
  }
  const start = (task: Task, work: Work) =>
    later(() => {
      const rest = task.isCancelled ? undefined : work(false);
      if (rest) start(task, rest);
    });
  return {
    unstable_NormalPriority: 3,
    unstable_scheduleCallback: (_priority: number, work: Work) => {
      const task: Task = {};
      start(task, work);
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
