import { render } from '@testing-library/react';
import { PageLoading } from './PageLoading';
import { toastShort } from './toast';

jest.mock('./toast', () => ({ toastShort: jest.fn() }));

test('shows a message after a long wait, unless the page has loaded', () => {
  jest.useFakeTimers();
  render(<PageLoading />).unmount();
  jest.advanceTimersByTime(15_000);
  expect(toastShort).not.toHaveBeenCalled();
  render(<PageLoading />);
  jest.advanceTimersByTime(15_000);
  expect(toastShort).toHaveBeenCalledWith('Network error');
  jest.useRealTimers();
});
