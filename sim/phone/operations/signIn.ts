import type { GoogleSignInModule } from '../../../src/platform/native/signInModules';
import type { Services } from '../services';

/** The address with which the person has signed the phone in to both services. */
const OWNER_EMAIL = 'phone.owner@example.com';

export function createGoogleSignIn({ simulation, user }: Services): GoogleSignInModule {
  const { phoneState, environment } = simulation;
  let isSignedIn = false;
  return {
    configure: async () => undefined,
    hasPlayServices: async () => phoneState.value.maker !== 'huawei',
    signIn: async () => {
      user.requirePermission('the Google account');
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
  /** Gives the text that the cloud takes as the sign-in token. */
  signIn(): Promise<string>;
}

export function createAppleAccount({ simulation, user }: Services): AppleAccount {
  return {
    signIn: async () => {
      user.requirePermission('the Apple account');
      return simulation.environment.cloud.requestIdentityToken('apple', OWNER_EMAIL);
    },
  };
}
