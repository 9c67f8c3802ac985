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
afterEach(() => jest.useRealTimers());

it('runs what the screen started, and none of it once the screen is closed', () => {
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

it('has nothing drawn for what is known already', () => {
  const counter = new Counter();
  const onChange = jest.fn();
  counter.store.subscribe(onChange);
  counter.setState({ count: 0 });
  expect(onChange).not.toHaveBeenCalled();
  counter.setState({ count: 1 });
  expect(onChange).toHaveBeenCalledTimes(1);
});

it('starts nothing on behalf of a screen that is gone', () => {
  const counter = new Counter();
  counter.onUnmount();
  counter.onMount();
  expect(jest.getTimerCount()).toBe(0);
});
