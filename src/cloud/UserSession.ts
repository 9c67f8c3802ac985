import { Strings } from '../i18n/lookup';
import { TaskQueue } from '../platform/storage/TaskQueue';
import { CloudFailure } from './http';

/** Thrown by a request if its user has logged out in the meantime. There is no need to show this error. */
export class LoggedOutFailure extends CloudFailure {
  constructor() {
    super({ message: Strings('accountExpired') });
  }
}

/** The session of one user, from the login to the logout. It stays the same when its tokens are renewed. */
export class UserSession {
  /** Runs tasks of this user one after the other if they have the same name. */
  readonly taskQueue = new TaskQueue();
  private ended = false;
  private isRevoked = false;

  get hasEnded(): boolean {
    return this.ended;
  }

  /** Whether the app may renew the session without asking the user. */
  get canRenew(): boolean {
    return !this.ended && !this.isRevoked;
  }

  /** Call this when the user is logging out, has logged in on another phone, or has changed the password. */
  revoke(): void {
    this.isRevoked = true;
  }

  end(): void {
    this.ended = true;
  }

  /** Throws a `LoggedOutFailure` if the session has ended. */
  assertActive(): void {
    if (this.ended) throw new LoggedOutFailure();
  }
}

let currentSession = new UserSession();

/**
 * Call this as soon as the user does something, before the first `await`, and keep the result. The action then belongs
 * to this user, even if somebody else logs in later.
 */
export function getCurrentSession(): UserSession {
  return currentSession;
}

export function startUserSession(): void {
  currentSession.end();
  currentSession = new UserSession();
}
