import { appEvents } from './events';
import { ScreenModel } from './ScreenModel';

class Counter extends ScreenModel<{ count: number }> {
  constructor() {
    super({ count: 0 });
  }

  override onMount(): void {
    this.runAfter(100, this.increment);
    this.runEvery(1000, this.increment);
    this.listen('didBecomeActive', this.increment);
  }

  increment = () => this.setState({ count: this.state.count + 1 });
}

beforeEach(() => jest.useFakeTimers());

it("runs the screen's timers and listeners until the screen is closed", () => {
  const counter = new Counter();
  counter.onMount();
  jest.advanceTimersByTime(1000);
  appEvents.emit('didBecomeActive');
  expect(counter.state.count).toBe(3);

  counter.onUnmount();
  appEvents.emit('didBecomeActive');
  jest.advanceTimersByTime(5000);
  counter.increment();
  expect(counter.state.count).toBe(3);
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
