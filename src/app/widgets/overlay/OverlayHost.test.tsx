import { render, screen } from '@testing-library/react';
import { act } from 'react';
import { Pressable } from 'react-native';
import { Text } from '../Text';
import { toastShort } from '../toast';
import { doubleTap } from '../touchShield';
import { ModalLayer } from './ModalLayer';
import { OverlayHost } from './OverlayHost';
import { overlays } from './overlays';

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

test('an open dialog keeps the user from what lies beneath, and gives the focus back', () => {
  const app = (openDialogs: readonly string[]) => (
    <OverlayHost>
      <Pressable accessibilityRole="button">
        <Text>screen</Text>
      </Pressable>
      {['older', 'newer'].map((dialog) => (
        <ModalLayer key={dialog} visible={openDialogs.includes(dialog)} label={dialog}>
          <Text>{dialog}</Text>
        </ModalLayer>
      ))}
    </OverlayHost>
  );
  const canReach = (text: string) => {
    for (let element: HTMLElement | null = screen.getByText(text); element; element = element.parentElement)
      if (element.inert) return false;
    return true;
  };
  const { rerender } = render(app([]));
  act(() => screen.getByRole('button').focus());

  rerender(app(['older']));
  expect(['screen', 'older'].map(canReach)).toEqual([false, true]);
  expect(document.activeElement).toBe(screen.getByRole('dialog', { name: 'older' }));
  rerender(app(['older', 'newer']));
  expect(['screen', 'older', 'newer'].map(canReach)).toEqual([false, false, true]);
  // Both are still to be seen on their way out.
  rerender(app([]));
  expect(canReach('screen')).toBe(true);
  expect(document.activeElement).toBe(screen.getByRole('button'));
});

test('the second touch of a double tap reaches neither a dialog that has just opened nor what one has uncovered', () => {
  jest.useFakeTimers();
  const app = (visible?: boolean) => (
    <OverlayHost>{visible !== undefined && <ModalLayer visible={visible}>{null}</ModalLayer>}</OverlayHost>
  );
  const isShielded = () => overlays.getState().entries.some(({ layer }) => layer === 'shield');
  overlays.setState({ entries: [] });
  const { rerender } = render(app(false));
  expect(isShielded()).toBe(false);
  // The last one is taken away while it shows.
  for (const visible of [true, false, true, undefined]) {
    rerender(app(visible));
    act(() => jest.advanceTimersByTime(doubleTap - 1));
    expect(isShielded()).toBe(true);
    act(() => jest.advanceTimersByTime(1));
    expect(isShielded()).toBe(false);
  }
  jest.useRealTimers();
});
