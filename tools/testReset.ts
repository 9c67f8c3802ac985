/**
 * Before each test, restores functions that were mocked with `jest.spyOn`, deletes the recorded calls of all mocks, and
 * restores the timers. The return values of a `jest.fn()` stay, so a test has to reset them itself.
 */
beforeEach(() => {
  jest.restoreAllMocks();
  jest.clearAllMocks();
  jest.useRealTimers();
});
