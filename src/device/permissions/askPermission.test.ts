/*
 * Runs askPermission against a simulated phone and records the dialogs and toasts it causes. The
 * first test depends on its order, because each call builds on what the earlier ones have left
 * behind.
 */
import { type ConfirmDialog, setConfirmHandler } from '../../platform/confirmDialog';
import { phone } from '../../platform/phone';
import { setToastHandler } from '../../platform/showToast';
import { pressControl } from '../testing';
import { askPermission } from './askPermission';

const ask = jest.fn(async (_question: ConfirmDialog) => true);
setConfirmHandler((question) => ask(question));
const told = jest.fn();
setToastHandler(told);

const grant = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants what the app asks', option);
const { kind } = phone;

// The phone object is shared, so a test that turns it into an iPhone must not affect the next one.
afterEach(() => Object.assign(phone, { kind }));

it('explains once, takes a first refusal in silence, and then leads to the settings', async () => {
  ask.mockResolvedValueOnce(false);
  expect(await askPermission('contacts')).toBe(false);
  grant('off');
  expect(await askPermission('contacts')).toBe(false);
  const explanation = expect.objectContaining({ rightTitle: 'CONFIRM' });
  // The explanation appears twice because declining it doesn't count as a confirmation. The second
  // time it is accepted, and the system's refusal follows without another dialog.
  expect(ask.mock.calls).toEqual([[explanation], [explanation]]);

  ask.mockClear();
  expect(await askPermission('contacts')).toBe(false);
  expect(ask.mock.calls).toEqual([[expect.objectContaining({ rightTitle: 'GO TO SETTINGS' })]]);
  grant('on');
  expect(await askPermission('contacts')).toBe(true);
  // Still the one call from before: once the permission is granted, no dialog appears.
  expect(ask).toHaveBeenCalledTimes(1);
});

it('asks an iPhone for the contacts only, and says what a refusal means', async () => {
  Object.assign(phone, { kind: 'ios' });
  pressControl('Phone settings', 'Take back all permissions');
  grant('off');
  expect(await askPermission('callLogs')).toBe(true);
  expect(await askPermission('contacts')).toBe(false);
  expect(told).toHaveBeenCalledWith('Unable to obtain contacts without permission');
});
