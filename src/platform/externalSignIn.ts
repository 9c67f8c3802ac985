import { nativeModules } from './native/modules';

/** Sign-in with a Google or Apple account. */
export const { GoogleSignIn } = nativeModules;
export { simulateAppleSignIn } from './native/modules';
export { SignWithApple } from './native/SignWithApple';
export type { AppleSignInResult } from './native/SignWithAppleNativeComponent';

/** Signs out of Google, so that the next user can choose another account. Returns whether an account was signed in. */
export async function _onSignOut(): Promise<boolean> {
  const isSignedIn = await GoogleSignIn.isSignedIn();
  if (isSignedIn) await GoogleSignIn.signOut();
  return isSignedIn;
}
