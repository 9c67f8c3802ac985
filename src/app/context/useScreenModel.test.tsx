import { fireEvent, render, screen } from '@testing-library/react';
import { StrictMode } from 'react';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { ErrorBoundary } from '../widgets/ErrorBoundary';
import { Text } from '../widgets/Text';
import { useScreenModel } from './useScreenModel';

class Counter extends ScreenModel<{ count: number }> {
  static readonly open = new Set<Counter>();
  static fault: 'open' | 'close' | undefined;

  override onMount(): void {
    Counter.open.add(this);
    this.addCleanup(() => Counter.open.delete(this));
    if (Counter.fault === 'open') throw new Error('cannot open');
  }

  override onUnmount(): void {
    super.onUnmount();
    if (Counter.fault === 'close') throw new Error('cannot close');
  }

  readonly add = () => this.setState({ count: this.state.count + 1 });
}

function CounterView() {
  const [model, { count }] = useScreenModel(() => new Counter({ count: 0 }));
  return (
    <button type="button" onClick={model.add}>
      {count}
    </button>
  );
}

test('a screen whose effects begin anew, as after a live reload, takes taps', () => {
  const { unmount } = render(<CounterView />, { wrapper: StrictMode });
  fireEvent.click(screen.getByRole('button'));
  expect(screen.getByText('1')).toBeTruthy();
  expect(Counter.open.size).toBe(1);
  unmount();
  expect(Counter.open.size).toBe(0);
});

test.each([
  ['open', 'Something went wrong.'],
  ['close', 'the others'],
] as const)('a screen that fails to %s leaves nothing behind, and the others as they are', (fault, shown) => {
  jest.spyOn(console, 'error').mockImplementation();
  const report = jest.spyOn(Iot.devicesManager, 'reportJsError').mockResolvedValue(undefined);
  Counter.fault = fault;
  const { rerender } = render(<CounterView />, { wrapper: ErrorBoundary });
  rerender(<Text>the others</Text>);
  expect(screen.getByText(shown)).toBeTruthy();
  expect(Counter.open.size).toBe(0);
  expect(report.mock.lastCall?.[1]).toBe(`cannot ${fault}`);
  Counter.fault = undefined;
});
