import { Strings } from '../i18n/lookup';
import { TaskQueue } from '../platform/storage/TaskQueue';
import { CloudFailure } from './http';

/** What a request meets whose user has left. Nobody needs to be told. */
export class SignedOutFailure extends CloudFailure {
  constructor() {
    super({ message: Strings('accountExpired') });
  }
}

/** One user's time in the app, from a login until the session ends. New tokens don't end it. */
export class UserSession {
  /** What must not overtake each other, of this user alone. */
  readonly taskQueue = new TaskQueue();
  private ended = false;
  private isRevoked = false;
  private readonly cleanups: (() => void)[] = [];

  get hasEnded(): boolean {
    return this.ended;
  }

  /** Whether the phone may keep the account by itself. */
  get canRenew(): boolean {
    return !this.ended && !this.isRevoked;
  }

  /** The user is on the way out, or the account has gone to another phone, or its password has changed. */
  revoke(): void {
    this.isRevoked = true;
  }

  end(): void {
    this.ended = true;
    for (const cleanUp of this.cleanups.splice(0)) cleanUp();
  }

  /** Removes what the user must not leave on the phone. */
  onEnd(cleanUp: () => void): void {
    this.cleanups.push(cleanUp);
  }

  /** Fails with `SignedOut` once it is over. */
  assertActive(): void {
    if (this.ended) throw new SignedOutFailure();
  }
}

let currentSession = new UserSession();

/**
 * To be noted when the user acts, before anything is waited for: what follows then stays theirs, whoever has signed in
 * meanwhile.
 */
export function getCurrentSession(): UserSession {
  return currentSession;
}

export function startUserSession(): void {
  currentSession.end();
  currentSession = new UserSession();
}
