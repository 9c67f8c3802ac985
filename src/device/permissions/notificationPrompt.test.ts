/*
 * Runs the notification prompt through one fixed sequence, because the module remembers that it
 * has asked: the phones that need no prompt come before the call that opens it.
 */
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { _openNotification } from './notificationPrompt';

it('asks once for the permission to show notifications, and only on phones that need it', async () => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'isOpenNotification').mockResolvedValue(false);
  const allowNotification = jest.spyOn(Iot.appManager, 'allowNotification').mockResolvedValue(undefined);
  renderScreen(() => null);
  const getPromptOn = async (os: Phone['os'], osVersion: number) => {
    Object.assign(phone, { os, osVersion });
    // Awaiting this would block the test, since the promise stays pending until somebody answers
    // the dialog.
    void _openNotification();
    await advanceTime();
    return getScreenText();
  };
  expect(await getPromptOn('ios', 33)).toBe('');
  expect(await getPromptOn('android', 32)).toBe('');
  expect(await getPromptOn('android', 33)).toMatch(
    /^QIV Watch needs notification permission .* \| CANCEL \| CONFIRM$/,
  );
  expect(allowNotification).not.toHaveBeenCalled();
  await tap('CONFIRM');
  expect(allowNotification).toHaveBeenCalledTimes(1);
  // The mock still reports notifications as off, so it's the remembered prompt that keeps this
  // call silent.
  expect(await getPromptOn('android', 33)).toBe('');
});
