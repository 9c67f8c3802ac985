import type { GoogleSignInModule } from '../../../src/platform/native/signInModules';
import type { Services } from '../services';

/** The address with which the person has signed the phone in to both services. */
const OWNER = 'phone.owner@example.com';

export function googleSignIn({ simulation, person }: Services): GoogleSignInModule {
  const { phone, around } = simulation;
  let isSignedIn = false;
  return {
    configure: async () => undefined,
    hasPlayServices: async () => phone.value.maker !== 'huawei',
    signIn: async () => {
      person.demand('the Google account');
      isSignedIn = true;
      return { email: OWNER };
    },
    getTokens: async () => ({ accessToken: await around.cloud.identityToken('google', OWNER) }),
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

export function appleAccount({ simulation, person }: Services): AppleAccount {
  return {
    signIn: async () => {
      person.demand('the Apple account');
      return simulation.around.cloud.identityToken('apple', OWNER);
    },
  };
}
