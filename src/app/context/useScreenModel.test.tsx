/*
 * Checks that `useScreenModel` keeps a model's life in step with its screen: when effects restart,
 * when opening or closing fails, and while the user is away from the app. Counter records its
 * mounted instances in a static set, which the tests use to find models that haven't been cleaned
 * up.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { StrictMode } from 'react';
import { showSystemScreen } from '../../../sim/phone/showSystemScreen';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { ErrorBoundary } from '../widgets/ErrorBoundary';
import { Text } from '../widgets/Text';
import { useScreenModel } from './useScreenModel';

class Counter extends ScreenModel<{ count: number }> {
  static readonly mountedCounters = new Set<Counter>();
  /**
   * Static, so it applies to every Counter until it is reset. A test that sets it has to clear it
   * for the next ones.
   */
  static failingAction: 'open' | 'close' | undefined;

  override onMount(): void {
    Counter.mountedCounters.add(this);
    // Registered before the error below, so that a failed opening also has something to clean up.
    this.addCleanup(() => Counter.mountedCounters.delete(this));
    if (Counter.failingAction === 'open') throw new Error('cannot open');
  }

  override onUnmount(): void {
    // Runs the cleanups first, so the instance has left the set even when the next line throws.
    super.onUnmount();
    if (Counter.failingAction === 'close') throw new Error('cannot close');
  }

  readonly increment = () => this.setState({ count: this.state.count + 1 });
}

function CounterView() {
  const [model, { count }] = useScreenModel(() => new Counter({ count: 0 }));
  return (
    <button type="button" onClick={model.increment}>
      {count}
    </button>
  );
}

// Strict mode mounts, unmounts and mounts again. The second run finds an unmounted model and
// replaces it, so the tap must reach the new model, and only that one may remain in the set.
test('a screen still reacts to taps after its effects have been restarted, as by a live reload', () => {
  const { unmount } = render(<CounterView />, { wrapper: StrictMode });
  fireEvent.click(screen.getByRole('button'));
  expect(screen.getByText('1')).toBeTruthy();
  expect(Counter.mountedCounters.size).toBe(1);
  unmount();
  expect(Counter.mountedCounters.size).toBe(0);
});

// An error on opening is thrown on to the error boundary, whose message stays even after other
// content is rendered. An error on closing is only reported, so the other content appears.
test.each([
  ['open', 'Something went wrong.'],
  ['close', 'the others'],
] as const)(
  "a screen that fails to %s is cleaned up and doesn't affect the others",
  (failingAction, expectedText) => {
    jest.spyOn(console, 'error').mockImplementation();
    const reportSpy = jest.spyOn(Iot.devicesManager, 'reportJsError').mockResolvedValue(undefined);
    Counter.failingAction = failingAction;
    const { rerender } = render(<CounterView />, { wrapper: ErrorBoundary });
    // Removes CounterView, which triggers the failure in the "close" case.
    rerender(<Text>the others</Text>);
    expect(screen.getByText(expectedText)).toBeTruthy();
    expect(Counter.mountedCounters.size).toBe(0);
    expect(reportSpy.mock.lastCall?.[1]).toBe(`cannot ${failingAction}`);
    Counter.failingAction = undefined;
  },
);

test.each(['before', 'after'])(
  'a screen that opens %s the user leaves the app renders its latest state when they return, and not earlier',
  (openingTime) => {
    const leave = () => act(() => showSystemScreen({ title: 'Home screen', text: '' }, () => {}));
    if (openingTime === 'after') leave();
    render(<CounterView />);
    if (openingTime === 'before') leave();
    // The model counts to 1 at once, but the screen keeps showing 0 until the user is back.
    for (const counter of Counter.mountedCounters) act(counter.increment);
    expect(screen.getByText('0')).toBeTruthy();
    act(() => showSystemScreen(undefined, () => {}));
    expect(screen.getByText('1')).toBeTruthy();
  },
);
