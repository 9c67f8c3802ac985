/*
 * Simulates signing in with Google and Apple for the one owner of the phone. Both ask the user for
 * consent and get their identity tokens from the simulated cloud, under the same email address.
 */
import type { GoogleSignInModule } from '../../../src/platform/native/signInModules';
import type { Services } from '../services';

/** Email address of the phone's user at Google and Apple. */
const OWNER_EMAIL = 'phone.owner@example.com';

export function createGoogleSignIn({ simulation, user }: Services): GoogleSignInModule {
  const { phoneState, environment } = simulation;
  // Held in memory for this module only, so a newly created one starts signed out.
  let isSignedIn = false;
  return {
    configure: async () => undefined,
    hasPlayServices: async () => phoneState.value.maker !== 'huawei',
    signIn: async () => {
      // Consent comes first, so if this throws, the user is not marked as signed in.
      user.requireConsent('the Google account');
      isSignedIn = true;
      return { email: OWNER_EMAIL };
    },
    getTokens: async () => ({
      accessToken: await environment.cloud.requestIdentityToken('google', OWNER_EMAIL),
    }),
    isSignedIn: async () => isSignedIn,
    signOut: async () => {
      isSignedIn = false;
    },
  };
}

export interface AppleAccount {
  /** Returns the token that the cloud accepts for the login. */
  signIn(): Promise<string>;
}

export function createAppleAccount({ simulation, user }: Services): AppleAccount {
  return {
    signIn: async () => {
      // No token is requested from the cloud if this throws.
      user.requireConsent('the Apple account');
      return simulation.environment.cloud.requestIdentityToken('apple', OWNER_EMAIL);
    },
  };
}
