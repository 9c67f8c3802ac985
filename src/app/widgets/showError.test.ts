/*
 * Checks which text users read for each kind of error, and which kinds reach the crash reporter or
 * the log.
 */
import { CloudFailure } from '../../cloud/http';
import { REQUEST_TIMEOUT_KEY } from '../../cloud/tokenRefresh';
import { Iot } from '../../platform/native/Iot';
import { getErrorMessage } from './showError';

// Each row has a description, the error, the expected message and the expected number of crash
// reports.
it.each([
  [
    'a cloud error with a message',
    new CloudFailure({ code: 1003, message: 'Password error' }),
    'Password error',
    0,
  ],
  ['a cloud error without a message', new CloudFailure({ code: 1, message: '' }), 'Request failed', 0],
  ['an error of a native module', Object.assign(new Error('gatt 133'), { code: '10' }), 'Request failed', 0],
  ['a request timeout', REQUEST_TIMEOUT_KEY, 'Request failed', 0],
  ['a bug in the app', new TypeError('x is undefined'), 'Request failed', 1],
])('shows a useful message for %s, and reports only bugs', (_, error, expectedMessage, reportCount) => {
  // Spying again on the same method returns the existing spy, so the reset keeps reports of
  // earlier rows out of the count.
  const reportSpy = jest.spyOn(Iot.devicesManager, 'reportJsError').mockReset().mockResolvedValue(undefined);
  expect(getErrorMessage(error)).toBe(expectedMessage);
  expect(reportSpy).toHaveBeenCalledTimes(reportCount);
});

it('logs why a native module failed', () => {
  const logSpy = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  // The `code` makes this a native failure; the `TypeError` above has none.
  getErrorMessage(Object.assign(new Error('gatt 133'), { code: '10' }));
  expect(logSpy).toHaveBeenCalledWith('CommandFailure', 'showError: 10 gatt 133');
});
