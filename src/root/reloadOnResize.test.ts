/**
 * Moves fake time and a fake window width to see when `reloadOnResize` calls the mocked reload.
 * Waiting 3 seconds stays within the 10 seconds in which changes are ignored, and waiting 20 goes
 * beyond them.
 */
const mockReload = jest.fn();
let mockIsIdle = true;

jest.mock('expo', () => ({ reloadAppAsync: mockReload }));
jest.mock('../app/widgets/isBrowser', () => ({ isBrowser: false }));
jest.mock('../app/navigation/openWhenIdle', () => ({ isUserIdle: () => mockIsIdle }));

let openWindow: () => () => void;
let closeWindow: () => void;

/** Starts the app on a folded phone. */
beforeEach(() => {
  jest.useFakeTimers();
  changeWidth(400);
  // The module notes the time and the width when it is loaded, so each test needs a fresh copy,
  // loaded after the clock and the width are set.
  jest.isolateModules(() => {
    openWindow = jest.requireActual<typeof import('./reloadOnResize')>('./reloadOnResize').reloadOnResize;
  });
  closeWindow = openWindow();
});

afterEach(() => closeWindow());

/** Returns how often the app has been reloaded by then. */
function waitSeconds(seconds: number): number {
  jest.advanceTimersByTime(seconds * 1000);
  return mockReload.mock.calls.length;
}

function changeWidth(width: number): void {
  jest.spyOn(document.documentElement, 'clientWidth', 'get').mockReturnValue(width);
  window.dispatchEvent(new Event('resize'));
}

it('ignores a width that the phone corrects right after the start', () => {
  waitSeconds(3);
  changeWidth(420);
  waitSeconds(20);
  // The keyboard only changes the height.
  changeWidth(420);
  expect(waitSeconds(5)).toBe(0);
});

it('reloads the app after the phone was unfolded, once the user is idle and sees the app', () => {
  waitSeconds(20);
  mockIsIdle = false;
  changeWidth(700);
  // The check repeats every second without a reload, so one second is enough once both conditions
  // hold.
  expect(waitSeconds(60)).toBe(0);
  const visibility = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  mockIsIdle = true;
  expect(waitSeconds(60)).toBe(0);
  visibility.mockReturnValue('visible');
  expect(waitSeconds(1)).toBe(1);
});

it('does not reload the app if the phone is folded again before', () => {
  waitSeconds(20);
  changeWidth(700);
  // This stops the pending timer, and 400 is the initial width, so no new one starts.
  changeWidth(400);
  expect(waitSeconds(5)).toBe(0);
});

it('reloads the app if Android opens its window again with another width', () => {
  waitSeconds(20);
  closeWindow();
  changeWidth(700);
  // The module is not loaded again, so it still compares 700 with 400.
  closeWindow = openWindow();
  expect(waitSeconds(1)).toBe(1);
});
