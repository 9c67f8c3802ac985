import { createStore, type StoreApi } from 'zustand/vanilla';
import { backgroundClock, type Clock, type Timer } from './clock';
import type { EventPayloads } from './eventPayloads';
import { appEvents, type EventName } from './events';

/**
 * The state and behaviour of a screen, without its rendering. All timers and listeners end when the screen is closed,
 * and its state no longer changes. A large screen consists of several classes, which receive this model and use its
 * timers and listeners.
 *
 * By default, the timers also run while the phone's display is off, so that the app finishes what the user has started.
 */
export abstract class ScreenModel<State extends object> {
  readonly store: StoreApi<State>;
  private readonly cleanups = new Set<() => void>();
  private unmounted = false;

  constructor(
    initialState: State,
    readonly clock: Clock = backgroundClock,
  ) {
    this.store = createStore<State>(() => initialState);
  }

  get state(): State {
    return this.store.getState();
  }

  get isUnmounted(): boolean {
    return this.unmounted;
  }

  /** Called once, when the screen is first shown. */
  onMount(): void {}

  /** Called once, when the screen has been closed. */
  onUnmount(): void {
    this.unmounted = true;
    for (const cleanup of this.cleanups) cleanup();
    this.cleanups.clear();
  }

  /** Changes the state. Listeners are only notified if a value has changed. */
  setState(changes: Partial<State>): void {
    if (this.unmounted) return;
    const keys = Object.keys(changes) as (keyof State)[];
    const changedKeys = keys.filter((key) => this.hasChanged(changes[key], this.state[key]));
    if (changedKeys.length === 0) return;
    this.store.setState(Object.fromEntries(changedKeys.map((key) => [key, changes[key]])) as Partial<State>);
  }

  /** Subclasses can override how values are compared. */
  protected hasChanged(value: unknown, currentValue: unknown): boolean {
    return !Object.is(value, currentValue);
  }

  /** Runs the action after a delay, unless the screen is closed. The returned function cancels it. */
  runAfter(ms: number, action: () => void): () => void {
    const cancel = () => {
      this.clock.clearTimeout(timer);
      this.cleanups.delete(cancel);
    };
    const timer: Timer = this.clock.setTimeout(() => {
      this.cleanups.delete(cancel);
      action();
    }, ms);
    return this.addCleanup(cancel);
  }

  /** Runs the action repeatedly until the screen is closed. The returned function ends it earlier. */
  runEvery(ms: number, action: () => void): () => void {
    const timer = this.clock.setInterval(action, ms);
    const cancel = () => {
      this.clock.clearInterval(timer);
      this.cleanups.delete(cancel);
    };
    return this.addCleanup(cancel);
  }

  /** Listens to an event until the screen is closed. The returned function ends it earlier. */
  listen<Name extends EventName>(
    eventName: Name,
    handler: (payload: EventPayloads[Name]) => void,
  ): () => void {
    const subscription = appEvents.addListener(eventName, handler);
    const remove = () => {
      subscription.remove();
      this.cleanups.delete(remove);
    };
    return this.addCleanup(remove);
  }

  /** Adds a function that is called when the screen is closed, or at once if it's closed already. */
  addCleanup(cleanup: () => void): () => void {
    if (this.unmounted) cleanup();
    else this.cleanups.add(cleanup);
    return cleanup;
  }
}
