import { fireEvent, render, screen } from '@testing-library/react';
import { StrictMode } from 'react';
import { ScreenModel } from '../../platform/ScreenModel';
import { useScreenModel } from './useScreenModel';

class Counter extends ScreenModel<{ count: number }> {
  static readonly open = new Set<Counter>();

  override open(): void {
    Counter.open.add(this);
    this.untilClosed(() => Counter.open.delete(this));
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
