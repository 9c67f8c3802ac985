import { Strings } from '../i18n/lookup';
import { Turns } from '../platform/storage/Turns';
import { CloudFailure } from './http';

/** What a request meets whose user has left. Nobody needs to be told. */
export class SignedOut extends CloudFailure {
  constructor() {
    super({ message: Strings('accountExpired') });
  }
}

/** One user's time in the app, from a login until the session ends. New tokens don't end it. */
export class SignIn {
  /** What must not overtake each other, of this user alone. */
  readonly turns = new Turns();
  private hasEnded = false;
  private isRevoked = false;
  private readonly leftovers: (() => void)[] = [];

  get isOver(): boolean {
    return this.hasEnded;
  }

  /** Whether the phone may keep the account by itself. */
  get canGoOn(): boolean {
    return !this.hasEnded && !this.isRevoked;
  }

  /** The user is on the way out, or the account has gone to another phone, or its password has changed. */
  revoke(): void {
    this.isRevoked = true;
  }

  end(): void {
    this.hasEnded = true;
    for (const remove of this.leftovers.splice(0)) remove();
  }

  /** Removes what the user must not leave on the phone. */
  whenOver(remove: () => void): void {
    this.leftovers.push(remove);
  }

  /** Fails with `SignedOut` once it is over. */
  assertCurrent(): void {
    if (this.hasEnded) throw new SignedOut();
  }
}

let current = new SignIn();

/**
 * To be noted when the user acts, before anything is waited for: what follows then stays theirs, whoever has signed in
 * meanwhile.
 */
export function currentSignIn(): SignIn {
  return current;
}

export function beginSignIn(): void {
  current.end();
  current = new SignIn();
}
