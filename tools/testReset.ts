/**
 * Each test starts with the real functions and timers, and with mocks that nobody has called yet. So tests don't depend
 * on their order.
 */
beforeEach(() => {
  jest.restoreAllMocks();
  jest.clearAllMocks();
  jest.useRealTimers();
});
