/*
 * Renders the same list without and then with `onRetry`, and checks that only the second form is a
 * button and shows the error message in place of both texts.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { getScreenText } from '../navigation/screenTesting';
import { EmptyList } from './EmptyList';

test('can be tapped only if the list could not be loaded', () => {
  const onRetry = jest.fn();
  const { rerender } = render(<EmptyList image={{ uri: '' }} title="No alarms" text="They wake you" />);
  expect(getScreenText()).toBe('No alarms | They wake you');
  expect(screen.queryByRole('button')).toBeNull();

  rerender(<EmptyList image={{ uri: '' }} title="No alarms" text="They wake you" onRetry={onRetry} />);
  expect(screen.queryByText(/alarms|wake/)).toBeNull();
  // The button has no label of its own, so its name comes from the message inside it.
  fireEvent.click(screen.getByRole('button', { name: 'Operation failed. Please try again.' }));
  expect(onRetry).toHaveBeenCalledTimes(1);
});
