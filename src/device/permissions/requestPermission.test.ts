import { type ConfirmDialogTexts, setConfirmHandler } from '../../platform/confirmDialog';
import { phone } from '../../platform/phone';
import { setToastHandler } from '../../platform/showToast';
import { pressControl } from '../testing';
import { explainAndRequestPermission } from './requestPermission';

const onConfirmDialog = jest.fn(async (_dialog: ConfirmDialogTexts) => true);
setConfirmHandler((dialog) => onConfirmDialog(dialog));
const onToast = jest.fn();
setToastHandler(onToast);

const setGranting = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants permissions', option);
const { os } = phone;

afterEach(() => Object.assign(phone, { os }));

it('explains the permission until the user accepts, and suggests the system settings from the second rejection on', async () => {
  onConfirmDialog.mockResolvedValueOnce(false);
  expect(await explainAndRequestPermission('contacts')).toBe(false);
  setGranting('off');
  expect(await explainAndRequestPermission('contacts')).toBe(false);
  const explanation = expect.objectContaining({ rightTitle: 'CONFIRM' });
  expect(onConfirmDialog.mock.calls).toEqual([[explanation], [explanation]]);

  onConfirmDialog.mockClear();
  expect(await explainAndRequestPermission('contacts')).toBe(false);
  expect(onConfirmDialog.mock.calls).toEqual([[expect.objectContaining({ rightTitle: 'GO TO SETTINGS' })]]);
  setGranting('on');
  expect(await explainAndRequestPermission('contacts')).toBe(true);
  expect(onConfirmDialog).toHaveBeenCalledTimes(1);
});

it('requests only the contacts on an iPhone, and explains what a rejection means', async () => {
  Object.assign(phone, { os: 'ios' });
  pressControl('Phone settings', 'Revoke all permissions');
  setGranting('off');
  expect(await explainAndRequestPermission('callLogs')).toBe(true);
  expect(await explainAndRequestPermission('contacts')).toBe(false);
  expect(onToast).toHaveBeenCalledWith('Unable to obtain contacts without permission');
});
