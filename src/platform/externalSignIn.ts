import { nativeModules } from './native/modules';

/** The phone's own ways to sign in with an account of another service. */
export const { GoogleSignIn } = nativeModules;
export { simulateAppleSignIn } from './native/modules';
export { SignWithApple } from './native/SignWithApple';
export type { AppleSignInResult } from './native/SignWithAppleNativeComponent';

/** Whoever signs in next chooses his own Google account. Tells whether there was one. */
export async function _onSignOut(): Promise<boolean> {
  const isSignedIn = await GoogleSignIn.isSignedIn();
  if (isSignedIn) await GoogleSignIn.signOut();
  return isSignedIn;
}
