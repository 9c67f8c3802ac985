import { randomBytes } from 'node:crypto';
import { createDigest } from './ciphers/signatures';
import { RequestFailure, ResponseCode } from './responses';
import type { Database } from './store/database';

const DAY_MS = 24 * 60 * 60 * 1000;
/** Requests that were sent before the tokens were renewed may still arrive with the old tokens. */
const REPLACED_TOKEN_LIFETIME_MS = 10 * 1000;

/** A temporary token only gives access to the list of questions. */
export type TokenType = 'session' | 'vm' | 'refresh' | 'temporary';

const TOKEN_LIFETIMES_MS: Record<TokenType, number> = {
  session: 15 * DAY_MS,
  vm: 15 * DAY_MS,
  refresh: 30 * DAY_MS,
  temporary: DAY_MS / 24,
};

export interface Tokens {
  jwtToken: string;
  vmtoken: string;
  refreshToken: string;
}

interface StoredToken {
  accountId: number;
  clientId: string;
  kind: TokenType;
  issuedAt: number;
  /** Time from which the token is invalid, or 0 if it hasn't been revoked. */
  revoked: number;
}

/**
 * The tokens of the signed-in phones. Only their digests are stored. If another phone signs in to the account, the
 * previous phone keeps its tokens: it finds out with its next check, and then signs out.
 */
export class Sessions {
  constructor(
    private readonly database: Database,
    private readonly now: () => number,
  ) {}

  createTokens(accountId: number, clientId: string): Tokens {
    this.database.run('DELETE FROM tokens WHERE issued_at < ?', this.now() - TOKEN_LIFETIMES_MS.refresh);
    const issuedAt = this.now();
    const createToken = (type: TokenType) => this.createToken(accountId, clientId, type, issuedAt);
    return {
      jwtToken: createToken('session'),
      vmtoken: createToken('vm'),
      refreshToken: createToken('refresh'),
    };
  }

  createToken(accountId: number, clientId: string, type: TokenType, issuedAt = this.now()): string {
    const token = randomBytes(32).toString('base64url');
    this.database.run(
      'INSERT INTO tokens (digest, account_id, client_id, kind, issued_at) VALUES (?, ?, ?, ?, ?)',
      createDigest(token),
      accountId,
      clientId,
      type,
      issuedAt,
    );
    return token;
  }

  /** Returns the account ID of a token. Fails if the token is unknown, expired, revoked or of another type. */
  verifyToken(token: string, type: TokenType): number {
    const storedToken = this.findToken(token);
    if (!storedToken || storedToken.kind !== type || this.isInvalid(storedToken)) {
      throw new RequestFailure(ResponseCode.invalidSession, 'the session is missing or has ended');
    }
    return storedToken.accountId;
  }

  /**
   * Returns new tokens for a phone, even if the previous session token has expired. The previous tokens stay valid for
   * a few seconds.
   */
  renewTokens(refreshToken: string, vmToken: string): Tokens {
    const storedRefreshToken = this.findToken(refreshToken);
    const storedVmToken = this.findToken(vmToken);
    const isValid =
      storedRefreshToken?.kind === 'refresh' &&
      !this.isInvalid(storedRefreshToken) &&
      storedVmToken?.kind === 'vm' &&
      storedVmToken.accountId === storedRefreshToken.accountId;
    if (!isValid) throw new RequestFailure(ResponseCode.refreshRejected, 'the tokens cannot be renewed');
    this.database.run(
      'UPDATE tokens SET revoked = ? WHERE account_id = ? AND client_id = ? AND revoked = 0 AND issued_at <= ?',
      this.now() + REPLACED_TOKEN_LIFETIME_MS,
      storedRefreshToken.accountId,
      storedRefreshToken.clientId,
      storedRefreshToken.issuedAt,
    );
    return this.createTokens(storedRefreshToken.accountId, storedRefreshToken.clientId);
  }

  /**
   * Ends a phone's session, but not a later one of the same phone. It's not an error if the session has already ended.
   */
  endSession(sessionToken: string, vmToken: string): number {
    const storedSessionToken = this.findToken(sessionToken);
    const storedVmToken = this.findToken(vmToken);
    if (
      storedSessionToken?.kind !== 'session' ||
      storedVmToken?.kind !== 'vm' ||
      storedVmToken.accountId !== storedSessionToken.accountId
    ) {
      throw new RequestFailure(ResponseCode.invalidSession, 'the session does not exist');
    }
    const { accountId, clientId } = storedSessionToken;
    const nextSessionStart = this.findNextSessionStart(storedSessionToken) ?? Number.MAX_SAFE_INTEGER;
    this.database.run(
      'UPDATE tokens SET revoked = 1 WHERE account_id = ? AND client_id = ? AND issued_at < ?',
      accountId,
      clientId,
      nextSessionStart,
    );
    return accountId;
  }

  endAllSessions(accountId: number): void {
    this.database.run('UPDATE tokens SET revoked = 1 WHERE account_id = ?', accountId);
  }

  /** Whether all tokens of a phone have been revoked. */
  areTokensRevoked(accountId: number, clientId: string): boolean {
    const tokens = this.database.getRow<{ areRevoked: number | null }>(
      'SELECT min(revoked) AS areRevoked FROM tokens WHERE account_id = ? AND client_id = ?',
      accountId,
      clientId,
    );
    return tokens?.areRevoked === 1;
  }

  findLatestAccountId(): number | undefined {
    return this.database.getRow<{ accountId: number }>(
      'SELECT account_id AS accountId FROM tokens ORDER BY rowid DESC LIMIT 1',
    )?.accountId;
  }

  private findToken(token: string): StoredToken | undefined {
    return this.database.getRow(
      `SELECT account_id AS accountId, client_id AS clientId, kind, issued_at AS issuedAt, revoked
        FROM tokens WHERE digest = ?`,
      createDigest(token),
    );
  }

  /** Returns when the phone received its next session token, or undefined if this was its last one. */
  private findNextSessionStart({ accountId, clientId, issuedAt }: StoredToken): number | undefined {
    const nextToken = this.database.getRow<{ issuedAt: number | null }>(
      `SELECT min(issued_at) AS issuedAt FROM tokens
        WHERE account_id = ? AND client_id = ? AND kind = 'session' AND issued_at > ?`,
      accountId,
      clientId,
      issuedAt,
    );
    return nextToken?.issuedAt ?? undefined;
  }

  private isInvalid({ kind, issuedAt, revoked }: StoredToken): boolean {
    const now = this.now();
    return (revoked > 0 && revoked <= now) || now - issuedAt > TOKEN_LIFETIMES_MS[kind];
  }
}
