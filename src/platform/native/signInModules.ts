/** The native sign-in with a Google account. */
export interface GoogleSignInModule {
  configure(options: { scopes: string[]; webClientId: string; offlineAccess: boolean }): Promise<void>;
  /** Whether the phone has Google's services, which the sign-in needs. */
  hasPlayServices(): Promise<boolean>;
  /** Lets the user select an account. Fails if they cancel. */
  signIn(): Promise<object | null>;
  getTokens(): Promise<{ accessToken?: string } | null>;
  isSignedIn(): Promise<boolean>;
  signOut(): Promise<void>;
}
