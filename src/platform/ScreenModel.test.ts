/*
 * Checks that a screen's timers, listeners and state changes end when it's closed, and that
 * unchanged values notify nobody. `Counter` sends all its timers and events to one `increment`, so
 * a single number shows how many have fired.
 */
import { appEvents } from './events';
import { onReturnToApp } from './onReturnToApp';
import { ScreenModel } from './ScreenModel';
import { setAppState } from './testing';

class Counter extends ScreenModel<{ count: number }> {
  /** Unlike the state, this also counts calls after the screen has been closed. */
  calls = 0;

  constructor() {
    super({ count: 0 });
  }

  override onMount(): void {
    this.runAfter(100, this.increment);
    this.runEvery(1000, this.increment);
    this.listen('NewDay', this.increment);
    onReturnToApp(this, this.increment);
  }

  /**
   * An arrow function, because it's passed on as a bare callback and still needs `this`.
   */
  increment = () => {
    this.calls++;
    this.setState({ count: this.state.count + 1 });
  };
}

beforeEach(() => jest.useFakeTimers());

it("runs the screen's timers and listeners until the screen is closed", () => {
  const counter = new Counter();
  counter.onMount();
  jest.advanceTimersByTime(1000);
  appEvents.emit('NewDay');
  setAppState('active');
  // One call each from the delay, the interval's first tick at 1000 ms, the event and the return
  // to the app.
  expect(counter.state.count).toBe(4);

  counter.onUnmount();
  appEvents.emit('NewDay');
  setAppState('active');
  jest.advanceTimersByTime(5000);
  expect(counter.calls).toBe(4);
  // This raises `calls` to 5, but `setState` ignores changes after closing.
  counter.increment();
  expect(counter.state.count).toBe(4);
  expect(jest.getTimerCount()).toBe(0);
});

it("doesn't notify listeners if no value has changed", () => {
  const counter = new Counter();
  const onChange = jest.fn();
  counter.store.subscribe(onChange);
  counter.setState({ count: 0 });
  expect(onChange).not.toHaveBeenCalled();
  counter.setState({ count: 1 });
  expect(onChange).toHaveBeenCalledTimes(1);
});

it('starts no timers for a closed screen', () => {
  const counter = new Counter();
  counter.onUnmount();
  counter.onMount();
  expect(jest.getTimerCount()).toBe(0);
});
