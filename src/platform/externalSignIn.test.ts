/*
 * Calls `_onSignOut` without and then with a signed-in Google account, and checks the returned
 * value.
 */
import { _onSignOut, GoogleSignIn } from './externalSignIn';

it('signs out of the Google account, so that the next user can choose another one', async () => {
  expect(await _onSignOut()).toBe(false);
  await GoogleSignIn.signIn();
  expect(await _onSignOut()).toBe(true);
  expect(await GoogleSignIn.isSignedIn()).toBe(false);
});
