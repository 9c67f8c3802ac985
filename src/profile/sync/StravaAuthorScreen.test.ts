/*
 * Checks linking and unlinking Strava through the screen's visible text, with the cloud request
 * replaced by a mock. Opening the screen again is the recurring step: it shows whether a change
 * was really stored or only displayed. Later tests cover double taps, a cancelled login, a change
 * of user at awkward moments and a missing network.
 */
import { cleanup, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { StravaAuthorScreenView } from './StravaAuthorScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

/**
 * Accepts each code by default; single tests make the next call fail with the refusal below.
 */
const saveCode = mockRequest('_onSaveStravaCode', () => {});
const refusal = new CloudFailure({ code: 500, message: 'refused' });

/**
 * Unmounts the old screen and renders a new one, which must read its state from storage. Advancing
 * the time lets that finish before the text is checked.
 */
async function openScreen() {
  cleanup();
  renderScreen(StravaAuthorScreenView);
  await advanceTime();
}

const DISCONNECTED = 'STRAVA | Sync your activity data with Strava. | SYNC';
const CONNECTED = 'STRAVA | Sync your activity data with Strava. | REVOKE';

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(true);
  await DataCache.getInstance().whenLoaded;
  // Selects user 7 and then deletes the stored code, so that each test starts disconnected
  // whatever the previous one left behind.
  DataCache.getInstance().loadRecordsOfUser(7);
  await Iot.appManager.deleteStravaCode();
  await openScreen();
});

it('connects and disconnects Strava only if the cloud accepts the change', async () => {
  expect(getScreenText()).toBe(DISCONNECTED);
  saveCode.mockRejectedValueOnce(refusal);
  await tap('SYNC');
  expect(getScreenText()).toBe(`${DISCONNECTED} | refused`);
  await openScreen();
  expect(getScreenText()).toContain(DISCONNECTED);
  // After a rejection, the user can try again on the same screen.
  saveCode.mockRejectedValueOnce(refusal);
  // The refusal applies to one call only: the first tap fails and the second connects.
  await tap('SYNC', 'SYNC');
  expect(getScreenText()).toContain(CONNECTED);
  await openScreen();
  expect(getScreenText()).toContain(CONNECTED);
  // A refused revocation must leave the account connected, both now and after reopening.
  saveCode.mockRejectedValueOnce(refusal);
  await tap('REVOKE');
  expect(getScreenText()).toContain(CONNECTED);
  await openScreen();
  expect(getScreenText()).toContain(CONNECTED);
  await tap('REVOKE');
  expect(getScreenText()).toContain(DISCONNECTED);
  await openScreen();
  expect(getScreenText()).toContain(DISCONNECTED);
  // Revoking sends the encrypted text "null" in place of a code, rather than leaving the field
  // out.
  await expect(decryptValue(saveCode.mock.lastCall?.[0].stravaCode)).resolves.toBe('null');
  saveCode.mockRejectedValueOnce(refusal);
  await tap('SYNC');
  await openScreen();
  expect(getScreenText()).toContain(DISCONNECTED);
});

it('counts a double tap as a single tap, even if the cloud responds between the two taps', async () => {
  // The order matters: there is no REVOKE button until SYNC has succeeded.
  for (const [buttonText, newText] of [
    ['SYNC', CONNECTED],
    ['REVOKE', DISCONNECTED],
  ] as const) {
    fireEvent.click(findElement(buttonText));
    // After 200 ms the mocked cloud has already responded and the button has its new label. The
    // second tap thus lands on the opposite action and must be ignored, or it would undo the
    // first.
    await advanceTime(200);
    expect(getScreenText()).toBe(newText);
    await tap(/SYNC|REVOKE/);
    expect(getScreenText()).toBe(newText);
  }
});

it('stays disconnected if the user cancels the Strava login, and lets them try again', async () => {
  // Covers both ways a login can end without a code: an empty result and an error. The third tap
  // finds no prepared answer left, so the usual implementation runs and connects.
  jest
    .spyOn(Iot.appManager, 'stravaAuth')
    .mockResolvedValueOnce(null)
    .mockRejectedValueOnce(new Error('cancelled'));
  await tap('SYNC', 'SYNC');
  expect(getScreenText()).toBe(DISCONNECTED);
  expect(saveCode).not.toHaveBeenCalled();
  await tap('SYNC');
  expect(getScreenText()).toBe(CONNECTED);
});

it("doesn't show a previous user's Strava account as connected", async () => {
  await tap('SYNC');
  expect(getScreenText()).toContain(CONNECTED);
  // User 8 has no code of their own, so the one that user 7 stored must not show.
  DataCache.getInstance().loadRecordsOfUser(8);
  await openScreen();
  expect(getScreenText()).toContain(DISCONNECTED);
  // The next user logs in before the cloud responds.
  saveCode.mockImplementationOnce(() => {
    startUserSession();
    DataCache.getInstance().loadRecordsOfUser(9);
  });
  // User 8 sends the code, but user 9 is logged in when the request succeeds. Reopening shows that
  // the late response wasn't stored for user 9.
  await tap('SYNC');
  await openScreen();
  expect(getScreenText()).toContain(DISCONNECTED);
});

it('does not connect Strava for the next user, who has logged in before the Strava login ends', async () => {
  // Here the session changes one step earlier, while the Strava login is open. It still returns a
  // code, but that code must never reach the cloud.
  jest.spyOn(Iot.appManager, 'stravaAuth').mockImplementationOnce(async () => {
    startUserSession();
    return 'code';
  });
  await tap('SYNC');
  expect(saveCode).not.toHaveBeenCalled();
});

it('does not open the Strava login without a network', async () => {
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(false);
  // Only watches the login, without replacing it, to show that the network check comes first.
  const stravaAuth = jest.spyOn(Iot.appManager, 'stravaAuth');
  await tap('SYNC');
  expect(getScreenText()).toMatch(/Unable to connect to the network/);
  expect(stravaAuth).not.toHaveBeenCalled();
  expect(saveCode).not.toHaveBeenCalled();
});
