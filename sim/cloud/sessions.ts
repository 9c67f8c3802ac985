import { randomBytes } from 'node:crypto';
import { digest } from './ciphers/signatures';
import { Code, Refusal } from './envelope';
import type { Database } from './store/database';

const DAY = 24 * 60 * 60 * 1000;
/** Requests that were on their way when the session was renewed still arrive with the old tokens. */
const OVERLAP = 10 * 1000;

/** The temporary one opens the list of questions only. */
export type TokenKind = 'session' | 'vm' | 'refresh' | 'temporary';

const LIFETIME: Record<TokenKind, number> = {
  session: 15 * DAY,
  vm: 15 * DAY,
  refresh: 30 * DAY,
  temporary: DAY / 24,
};

export interface Tokens {
  jwtToken: string;
  vmtoken: string;
  refreshToken: string;
}

interface StoredToken {
  accountId: number;
  clientId: string;
  kind: TokenKind;
  issuedAt: number;
  /** From when on it opens nothing any more; 0 while that is not settled. */
  revoked: number;
}

/**
 * The tokens of the signed-in phones; the store knows only their digests. A phone that lost the account to
 * another one keeps its tokens: it learns of it by asking, and signs out by itself.
 */
export class Sessions {
  constructor(
    private readonly database: Database,
    private readonly now: () => number,
  ) {}

  open(accountId: number, clientId: string): Tokens {
    this.database.run('DELETE FROM tokens WHERE issued_at < ?', this.now() - LIFETIME.refresh);
    const issuedAt = this.now();
    const issue = (kind: TokenKind) => this.issue(accountId, clientId, kind, issuedAt);
    return { jwtToken: issue('session'), vmtoken: issue('vm'), refreshToken: issue('refresh') };
  }

  issue(accountId: number, clientId: string, kind: TokenKind, issuedAt = this.now()): string {
    const token = randomBytes(32).toString('base64url');
    this.database.run(
      'INSERT INTO tokens (digest, account_id, client_id, kind, issued_at) VALUES (?, ?, ?, ?, ?)',
      digest(token),
      accountId,
      clientId,
      kind,
      issuedAt,
    );
    return token;
  }

  /** The account behind a token that is still good. */
  accountOf(token: string, kind: TokenKind): number {
    const stored = this.find(token);
    if (!stored || stored.kind !== kind || this.isOver(stored)) {
      throw new Refusal(Code.sessionMissing, 'the session is missing or has ended');
    }
    return stored.accountId;
  }

  /** New tokens for a phone whose old ones may have aged; those hold only a moment longer. */
  refresh(refreshToken: string, vmToken: string): Tokens {
    const refresh = this.find(refreshToken);
    const vm = this.find(vmToken);
    const isGood =
      refresh?.kind === 'refresh' &&
      !this.isOver(refresh) &&
      vm?.kind === 'vm' &&
      vm.accountId === refresh.accountId;
    if (!isGood) throw new Refusal(Code.refreshRefused, 'the session cannot be renewed');
    this.database.run(
      'UPDATE tokens SET revoked = ? WHERE account_id = ? AND client_id = ? AND revoked = 0 AND issued_at <= ?',
      this.now() + OVERLAP,
      refresh.accountId,
      refresh.clientId,
      refresh.issuedAt,
    );
    return this.open(refresh.accountId, refresh.clientId);
  }

  /** Ends a phone's session, and none that was opened since. Ending one that was ended from elsewhere is no mistake. */
  close(token: string, vmToken: string): number {
    const session = this.find(token);
    const vm = this.find(vmToken);
    if (session?.kind !== 'session' || vm?.kind !== 'vm' || vm.accountId !== session.accountId) {
      throw new Refusal(Code.sessionMissing, 'no such session');
    }
    const { accountId, clientId, issuedAt } = session;
    const next = this.database.row<{ issuedAt: number | null }>(
      `SELECT min(issued_at) AS issuedAt FROM tokens
        WHERE account_id = ? AND client_id = ? AND kind = 'session' AND issued_at > ?`,
      accountId,
      clientId,
      issuedAt,
    );
    this.database.run(
      'UPDATE tokens SET revoked = 1 WHERE account_id = ? AND client_id = ? AND issued_at < ?',
      accountId,
      clientId,
      next?.issuedAt ?? Number.MAX_SAFE_INTEGER,
    );
    return accountId;
  }

  closeAll(accountId: number): void {
    this.database.run('UPDATE tokens SET revoked = 1 WHERE account_id = ?', accountId);
  }

  /** Whether a phone that was signed in has no token left that works. */
  isClosed(accountId: number, clientId: string): boolean {
    const tokens = this.database.row<{ areRevoked: number | null }>(
      'SELECT min(revoked) AS areRevoked FROM tokens WHERE account_id = ? AND client_id = ?',
      accountId,
      clientId,
    );
    return tokens?.areRevoked === 1;
  }

  latestAccount(): number | undefined {
    return this.database.row<{ accountId: number }>(
      'SELECT account_id AS accountId FROM tokens ORDER BY rowid DESC LIMIT 1',
    )?.accountId;
  }

  private find(token: string): StoredToken | undefined {
    return this.database.row(
      `SELECT account_id AS accountId, client_id AS clientId, kind, issued_at AS issuedAt, revoked
        FROM tokens WHERE digest = ?`,
      digest(token),
    );
  }

  private isOver({ kind, issuedAt, revoked }: StoredToken): boolean {
    const now = this.now();
    return (revoked > 0 && revoked <= now) || now - issuedAt > LIFETIME[kind];
  }
}
