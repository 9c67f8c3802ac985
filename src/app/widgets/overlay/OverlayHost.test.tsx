/*
 * Renders the overlay host in a simulated page and checks what the user can reach while toasts and
 * dialogs come and go. The dialogs are declared as children of the host but reach it through the
 * `overlays` store, so the assertions look at the rendered elements or at the store itself. That
 * store outlives a single test.
 */
import { render, screen } from '@testing-library/react';
import { act } from 'react';
import { Pressable } from 'react-native';
import { Text } from '../Text';
import { toastShort } from '../toast';
import { DOUBLE_TAP_MS } from '../touchBlocker';
import { ModalLayer } from './ModalLayer';
import { OverlayHost } from './OverlayHost';
import { overlays } from './overlays';

test("a toast doesn't block touches on the screen below it", () => {
  render(<OverlayHost />);
  act(() => toastShort('Saved'));
  // Climb from the parent of the live region to the root. Elements without a class, such as the
  // container that `render` adds, are skipped because no style sheet applies to them.
  const pointerEventsAbove: string[] = [];
  for (
    let layer = screen.getByText('Saved').closest('[aria-live]')?.parentElement;
    layer;
    layer = layer.parentElement
  )
    if (layer.className) pointerEventsAbove.push(getComputedStyle(layer).pointerEvents);
  expect(pointerEventsAbove).toEqual(['none', 'none']);
});

test('an open dialog blocks what is below it, and gives the focus back when it closes', () => {
  const createApp = (openDialogs: readonly string[]) => (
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
  // An element doesn't report the `inert` of its ancestors as its own, so each of them has to be
  // checked.
  const isInteractive = (text: string) => {
    for (let element: HTMLElement | null = screen.getByText(text); element; element = element.parentElement)
      if (element.inert) return false;
    return true;
  };
  const { rerender } = render(createApp([]));
  act(() => screen.getByRole('button').focus());

  rerender(createApp(['older']));
  expect(['screen', 'older'].map(isInteractive)).toEqual([false, true]);
  expect(document.activeElement).toBe(screen.getByRole('dialog', { name: 'older' }));
  rerender(createApp(['older', 'newer']));
  expect(['screen', 'older', 'newer'].map(isInteractive)).toEqual([false, false, true]);
  // Both dialogs are still visible while they fade out.
  rerender(createApp([]));
  // Closing dialogs stay in the store with `isBlocking` set to false, so no entry blocks the
  // screen any more.
  expect(isInteractive('screen')).toBe(true);
  // The button was remembered when the first dialog opened, and the second dialog didn't replace
  // it. The focus therefore doesn't stop at the older dialog.
  expect(document.activeElement).toBe(screen.getByRole('button'));
});

test('the second tap of a double tap hits neither a dialog that has just opened nor the content under one that has just closed', () => {
  jest.useFakeTimers();
  const createApp = (visible?: boolean) => (
    <OverlayHost>{visible !== undefined && <ModalLayer visible={visible}>{null}</ModalLayer>}</OverlayHost>
  );
  const isTouchBlocked = () => overlays.getState().entries.some(({ layer }) => layer === 'touchBlocker');
  // Entries left by the earlier tests would otherwise still be in the shared store.
  overlays.setState({ entries: [] });
  const { rerender } = render(createApp(false));
  // Mounting a hidden layer isn't a change of visibility that needs a block.
  expect(isTouchBlocked()).toBe(false);
  // The last dialog is unmounted while it's still visible.
  for (const visible of [true, false, true, undefined]) {
    rerender(createApp(visible));
    act(() => jest.advanceTimersByTime(DOUBLE_TAP_MS - 1));
    expect(isTouchBlocked()).toBe(true);
    // The block has to last for exactly `DOUBLE_TAP_MS`: it's still there one millisecond earlier.
    act(() => jest.advanceTimersByTime(1));
    expect(isTouchBlocked()).toBe(false);
  }
});
