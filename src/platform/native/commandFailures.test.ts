/*
 * Checks the text that reaches the app's log when a command fails, both through the whole path
 * from a watch command to `reactLog` and by calling the logging function directly.
 */
import { pressControl } from '../../device/testing';
import { logCommandFailure } from './commandFailures';
import { Iot } from './Iot';

/**
 * Both tests share this mock and nothing here clears it, so the second test looks only at the last
 * call.
 */
const log = jest.fn();
beforeEach(() => void jest.spyOn(Iot.appManager, 'reactLog').mockImplementation(log));

it('logs the name of a failed watch command with the reason, and passes the error to the caller', async () => {
  pressControl('Phone settings', 'Command that fails', 'getInitialSleepGoalFromWatch');
  await expect(Iot.devicesManager.getInitialSleepGoalFromWatch('aa')).rejects.toMatchObject({ code: '10' });
  expect(log).toHaveBeenCalledWith(
    'CommandFailure',
    'getInitialSleepGoalFromWatch: 10 getInitialSleepGoalFromWatch failed',
  );
});

it('does not quote a malformed response, which may have personal data', () => {
  // This error has no `code`, so it isn't taken for a native failure. Its message quotes "Doctor
  // at 9", which must not appear in the log.
  const error = new SyntaxError(`Unexpected token 'D', "Doctor at 9" is not valid JSON`);
  logCommandFailure('getTaskReminder', error);
  expect(log).toHaveBeenLastCalledWith('CommandFailure', 'getTaskReminder: the response is not valid JSON');
});
