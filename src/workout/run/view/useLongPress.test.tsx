/*
 * Checks that `useLongPress` works for the Enter key by moving fake time on between key-down and
 * key-up.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { Pressable } from 'react-native';
import { useLongPress } from './useLongPress';

const [onTap, onLongPress, onClickWithoutTouch] = [jest.fn(), jest.fn(), jest.fn()];

function TestButton() {
  return <Pressable accessibilityRole="switch" {...useLongPress(onTap, onLongPress, onClickWithoutTouch)} />;
}

beforeEach(() => jest.useFakeTimers());

it('distinguishes a key that is held from one that is pressed briefly', () => {
  render(<TestButton />);
  const pressKey = (ms: number) => {
    fireEvent.keyDown(screen.getByRole('switch'), { key: 'Enter' });
    jest.advanceTimersByTime(ms);
    fireEvent.keyUp(screen.getByRole('switch'), { key: 'Enter' });
    return [onTap, onLongPress].map(({ mock }) => mock.calls.length);
  };
  // The key-up at 100 ms clears the 500 ms timer, so only the tap is counted.
  expect(pressKey(100)).toEqual([1, 0]);
  // Totals carry over from the first press: the 1 for taps is the old one, and only the long press
  // is new.
  expect(pressKey(600)).toEqual([1, 1]);
});
