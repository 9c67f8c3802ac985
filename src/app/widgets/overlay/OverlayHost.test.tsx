import { render, screen } from '@testing-library/react';
import { act } from 'react';
import { toastShort } from '../toast';
import { OverlayHost } from './OverlayHost';

test('the screen beneath a toast takes touches', () => {
  render(<OverlayHost />);
  act(() => toastShort('Saved'));
  const covering: string[] = [];
  for (
    let layer = screen.getByText('Saved').closest('[aria-live]')?.parentElement;
    layer;
    layer = layer.parentElement
  )
    if (layer.className) covering.push(getComputedStyle(layer).pointerEvents);
  expect(covering).toEqual(['none', 'none']);
});
