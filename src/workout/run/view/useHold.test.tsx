/*
 * Runs `useHold` on a `Pressable` operated by keyboard, with fake timers in place of real waiting.
 * The mocks keep their counts between presses, so each result is a running total.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { Pressable } from 'react-native';
import { useHold } from './useHold';

const [onTap, onHold, onBareClick] = [jest.fn(), jest.fn(), jest.fn()];

function Lock() {
  return <Pressable accessibilityRole="switch" {...useHold(onTap, onHold, onBareClick)} />;
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('tells a key that is held from one that is pressed', () => {
  render(<Lock />);
  const press = (ms: number) => {
    fireEvent.keyDown(screen.getByRole('switch'), { key: 'Enter' });
    jest.advanceTimersByTime(ms);
    fireEvent.keyUp(screen.getByRole('switch'), { key: 'Enter' });
    return [onTap, onHold].map(({ mock }) => mock.calls.length);
  };
  expect(press(100)).toEqual([1, 0]);
  // The timer fires at 500 ms and marks the press as held, so the key-up at 600 ms adds no second
  // tap.
  expect(press(600)).toEqual([1, 1]);
});
