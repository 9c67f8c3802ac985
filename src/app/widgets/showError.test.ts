import { CloudFailure } from '../../cloud/http';
import { REQUEST_TIMEOUT_KEY } from '../../cloud/tokenRefresh';
import { Iot } from '../../platform/native/Iot';
import { getErrorMessage } from './showError';

it.each([
  ["the cloud's own words", new CloudFailure({ code: 1003, message: 'Password error' }), 'Password error', 0],
  ['a refusal without words', new CloudFailure({ code: 1, message: '' }), 'Request failed', 0],
  ['a native refusal', Object.assign(new Error('gatt 133'), { code: '10' }), 'Request failed', 0],
  ['a request without an answer', REQUEST_TIMEOUT_KEY, 'Request failed', 0],
  ['a slip in the app', new TypeError('x is undefined'), 'Request failed', 1],
])('says of %s what the user can use, and reports slips alone', (_, error, expectedMessage, reportCount) => {
  const reportSpy = jest.spyOn(Iot.devicesManager, 'reportJsError').mockReset().mockResolvedValue(undefined);
  expect(getErrorMessage(error)).toBe(expectedMessage);
  expect(reportSpy).toHaveBeenCalledTimes(reportCount);
});
