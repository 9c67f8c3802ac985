/** The native sign-in with a Google account. */
export interface GoogleSignInModule {
  configure(options: { scopes: string[]; webClientId: string; offlineAccess: boolean }): Promise<void>;
  /** Some phones don't have Google's services. */
  hasPlayServices(): Promise<boolean>;
  /** Lets the user select an account. Fails if they cancel. */
  signIn(): Promise<object | null>;
  getTokens(): Promise<{ accessToken?: string } | null>;
  isSignedIn(): Promise<boolean>;
  signOut(): Promise<void>;
}
