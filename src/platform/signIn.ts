import { nativeModules } from './native/modules';

/** The phone's own ways to sign in with an account of another service. */
export const { GoogleSignIn, SignWithApple } = nativeModules;

/** Whoever signs in next chooses his own Google account. */
export async function _onSignOut(): Promise<void> {
  if (await GoogleSignIn.isSignedIn()) await GoogleSignIn.signOut();
}
