/*
 * Checks which text the loading overlay shows and how the user can leave the screen beneath it.
 * The view is rendered next to an `OverlayHost`, and each test rerenders the same tree with other
 * props, so that state kept between renders matters.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { act, type ReactNode } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { pressBackKey } from '../../../sim/phone/backKey';
import { CurrentScreenContext } from '../context/currentScreen';
import { CommonLoadingView } from './CommonLoadingView';
import { OverlayHost } from './overlay/OverlayHost';

/**
 * `CommonLoadingView` reads the safe area insets, and `useSafeAreaInsets` throws if no provider is
 * above it.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={{ top: 24, left: 0, right: 0, bottom: 0 }}>{children}</SafeAreaInsetsContext>
);

const createLoadingView = (show: boolean, text: string) => (
  <>
    <CommonLoadingView show={show} loadindText={text} />
    <OverlayHost />
  </>
);

test('keeps the text that it appeared with', () => {
  const { rerender } = render(createLoadingView(true, 'Saving'), { wrapper });
  rerender(createLoadingView(true, 'Deleting'));
  expect(screen.getByText('Saving...')).toBeTruthy();

  // The new text applies only after the view was hidden and shown again. The pattern matches any
  // label with three dots, so neither text may remain.
  rerender(createLoadingView(false, 'Deleting'));
  expect(screen.queryByText(/\.\.\./)).toBeNull();
  rerender(createLoadingView(true, 'Deleting'));
  expect(screen.getByText('Deleting...')).toBeTruthy();
});

test('lets the user leave the screen while it loads, unless the operation must not be interrupted', () => {
  const leave = jest.fn();
  const createApp = ({ isFocused = true, mustFinish = false }) => (
    <CurrentScreenContext value={{ isFocused, leave }}>
      <CommonLoadingView show loadindText="Loading" mustFinish={mustFinish} />
      <OverlayHost />
    </CurrentScreenContext>
  );
  const { rerender } = render(createApp({}), { wrapper });
  act(() => void pressBackKey());
  fireEvent.click(screen.getByRole('button', { name: 'BACK' }));
  // One call comes from the back key, the other from the button without visible content in the
  // header's corner.
  expect(leave).toHaveBeenCalledTimes(2);

  // `show` is still set here. Losing the focus alone hides the overlay.
  rerender(createApp({ isFocused: false }));
  expect(screen.queryByText('Loading...')).toBeNull();

  rerender(createApp({ mustFinish: true }));
  expect(pressBackKey()).toBe(true);
  expect(screen.queryByRole('button')).toBeNull();
  // The count is still 2 from the steps above, because `mustFinish` replaces `leave` with a
  // handler that does nothing.
  expect(leave).toHaveBeenCalledTimes(2);
});
