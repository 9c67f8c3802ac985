/** The phone's own sign-in with a Google account. */
export interface GoogleSignInModule {
  configure(options: { scopes: string[]; webClientId: string; offlineAccess: boolean }): Promise<void>;
  /** Some phones come without Google's services. */
  hasPlayServices(): Promise<boolean>;
  /** Lets the user choose an account; fails when they change their mind. */
  signIn(): Promise<object | null>;
  getTokens(): Promise<{ accessToken?: string } | null>;
  isSignedIn(): Promise<boolean>;
  signOut(): Promise<void>;
}
