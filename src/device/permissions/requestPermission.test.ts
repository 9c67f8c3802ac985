/*
 * Plays the user's side of `explainAndRequestPermission`: each step starts a request, reads the
 * dialog on the screen, taps a button and compares text and result. The steps within a test depend
 * on each other, because an accepted explanation is stored and changes what the next request
 * shows. The setup before each test therefore revokes the permissions and clears the stored
 * confirmations.
 */
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { pressControl } from '../testing';
import { explainAndRequestPermission, type PermissionName } from './requestPermission';

const setGranting = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants permissions', option);

/**
 * Requests a permission, and taps a button of the dialog, if there is one. Returns the dialog's text and the result.
 */
async function requestAndTap(name: PermissionName, button?: string) {
  // Awaited only after the tap, because the request can't finish while its explanation is open.
  const resultPromise = explainAndRequestPermission(name);
  await advanceTime();
  const dialogText = getScreenText();
  if (button) await tap(button);
  return [dialogText, await resultPromise];
}

beforeEach(() => {
  pressControl('Phone settings', 'Revoke all permissions');
  // Without this, a group accepted in an earlier test would count as known and its explanation
  // would not appear.
  DataCache.getInstance().savePermissionsConfirmInfo({ sms: false, callLogs: false, contacts: false });
  jest.useFakeTimers();
  renderScreen(() => null);
});

const contactsPurpose = 'contacts permission to synchronize your contacts to your watch.';

it.each<[PermissionName, ...purposes: string[]]>([
  ['sms', 'SMS permission to synchronize your messages to your watch.'],
  [
    'callLogs',
    'call logs permission to synchronize your recent call history to your watch.',
    contactsPurpose,
    'phone permission to show incoming calls on your watch.',
  ],
  ['contacts', contactsPurpose],
])(
  'explains the permission for "%s" until the user accepts, and suggests the system settings from the second rejection on',
  async (name, ...purposes) => {
    const openSettings = jest.spyOn(Iot.appManager, 'goSettingPermission').mockResolvedValue(undefined);
    // Spying on a method that is already mocked returns the same mock, which may still hold calls
    // from the previous case.
    openSettings.mockClear();
    const explanation = purposes.map((purpose) => `QIV Watch needs ${purpose}`).join('\n');
    const explanationDialog = `${explanation} | CANCEL | CONFIRM`;
    expect(await requestAndTap(name, 'CANCEL')).toEqual([explanationDialog, false]);
    setGranting('off');
    expect(await requestAndTap(name, 'CONFIRM')).toEqual([explanationDialog, false]);
    // Accepting set the tip state to 2. The rejection that follows changes it to 1 and shows no
    // tip.
    expect(getScreenText()).toBe('');

    const tip = purposes.map((purpose) => `Please allow ${purpose}`).join('\n');
    const tipDialog = `${tip} | GOT IT | GO TO SETTINGS`;
    // The explanation is known by now, so the request is rejected at once and the tip is the first
    // dialog.
    expect(await requestAndTap(name, 'GOT IT')).toEqual([tipDialog, false]);
    expect(openSettings).not.toHaveBeenCalled();
    expect(await requestAndTap(name, 'GO TO SETTINGS')).toEqual([tipDialog, false]);
    expect(openSettings).toHaveBeenCalledTimes(1);
    setGranting('on');
    expect(await requestAndTap(name)).toEqual(['', true]);
  },
);

it('requests only the contacts on an iPhone, and explains what a rejection means', async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  setGranting('off');
  // The iOS list for the call logs is empty, and `every` is true for an empty list, so the result
  // is true although the phone grants nothing.
  expect(await requestAndTap('callLogs', 'CONFIRM')).toEqual([expect.any(String), true]);
  expect(await requestAndTap('contacts', 'CONFIRM')).toEqual([expect.any(String), false]);
  expect(getScreenText()).toBe('Unable to obtain contacts without permission');
});
