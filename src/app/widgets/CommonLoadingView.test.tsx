import { render, screen } from '@testing-library/react';
import { CommonLoadingView } from './CommonLoadingView';
import { OverlayHost } from './overlay/OverlayHost';

const waiting = (show: boolean, text: string) => (
  <>
    <CommonLoadingView show={show} loadindText={text} />
    <OverlayHost />
  </>
);

test('the text is the one of the moment when the card appeared', () => {
  const { rerender } = render(waiting(true, 'Saving'));
  rerender(waiting(true, 'Deleting'));
  expect(screen.getByText('Saving...')).toBeTruthy();

  rerender(waiting(false, 'Deleting'));
  expect(screen.queryByText(/\.\.\./)).toBeNull();
  rerender(waiting(true, 'Deleting'));
  expect(screen.getByText('Deleting...')).toBeTruthy();
});
