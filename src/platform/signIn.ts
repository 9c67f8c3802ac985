import { nativeModules } from './native/modules';

/** The phone's own ways to sign in with an account of another service. */
export const { GoogleSignIn, SignWithApple } = nativeModules;
