import { createStore, type StoreApi } from 'zustand/vanilla';
import { type Clock, systemClock, type Timer } from './clock';
import type { EventPayloads } from './eventPayloads';
import { appEvents, type EventName } from './events';

/**
 * What a screen knows and does, without its drawing. State, timers and listeners live and end with it:
 * after `close` nothing it started can still change what is shown. A large screen is made of parts, which
 * get the model and live by it.
 */
export abstract class ScreenModel<State extends object> {
  readonly store: StoreApi<State>;
  private readonly cleanups = new Set<() => void>();
  private unmounted = false;

  constructor(
    initialState: State,
    readonly clock: Clock = systemClock,
  ) {
    this.store = createStore<State>(() => initialState);
  }

  get state(): State {
    return this.store.getState();
  }

  get isUnmounted(): boolean {
    return this.unmounted;
  }

  /** Called once when the screen is first shown. */
  onMount(): void {}

  /** Called once when the screen is gone for good. */
  onUnmount(): void {
    this.unmounted = true;
    for (const cleanup of this.cleanups) cleanup();
    this.cleanups.clear();
  }

  /** Whoever tells what is known already has nothing drawn. */
  setState(changes: Partial<State>): void {
    if (this.unmounted) return;
    const keys = Object.keys(changes) as (keyof State)[];
    const changedKeys = keys.filter((key) => this.hasChanged(changes[key], this.state[key]));
    if (changedKeys.length === 0) return;
    this.store.setState(Object.fromEntries(changedKeys.map((key) => [key, changes[key]])) as Partial<State>);
  }

  protected hasChanged(value: unknown, currentValue: unknown): boolean {
    return !Object.is(value, currentValue);
  }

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

  runEvery(ms: number, action: () => void): () => void {
    const timer = this.clock.setInterval(action, ms);
    const cancel = () => {
      this.clock.clearInterval(timer);
      this.cleanups.delete(cancel);
    };
    return this.addCleanup(cancel);
  }

  listen<Name extends EventName>(event: Name, handler: (payload: EventPayloads[Name]) => void): () => void {
    const subscription = appEvents.addListener(event, handler);
    const remove = () => {
      subscription.remove();
      this.cleanups.delete(remove);
    };
    return this.addCleanup(remove);
  }

  /** Hands over something to end with the screen. A closed screen ends it at once. */
  addCleanup(cleanup: () => void): () => void {
    if (this.unmounted) cleanup();
    else this.cleanups.add(cleanup);
    return cleanup;
  }
}
