import type { FastifyRequest } from 'fastify';
import { isSame } from './ciphers/signatures';
import { Code, Refusal, wrongParameter } from './envelope';
import { text } from './input';
import { keys } from './keys';
import type { Sessions } from './sessions';
import type { Account, Accounts } from './store/accounts';

/** Which headers an endpoint insists on, besides the request id. */
export interface Demands {
  keyId?: boolean;
  clientId?: boolean;
  /** Whose tokens: of the session in both headers, the session's alone, or the session's written twice. */
  tokens?: 'both' | 'session' | 'sessionTwice';
}

export const standard: Demands = { keyId: true, tokens: 'both' };
export const withClient: Demands = { ...standard, clientId: true };

export function header(request: FastifyRequest, name: string): string {
  const value = request.headers[name];
  return typeof value === 'string' ? value : '';
}

/** Refuses a request that names another place or user than its account's: the two are the same here. */
export function checkOwnId({ id }: Account, source: unknown, name: 'placeId' | 'userId'): void {
  if (text(source, name) !== String(id)) throw new Refusal(Code.notPermitted, `${name} of another account`);
}

/** Looks at the headers of a request before anything is done for it. */
export class Gate {
  constructor(
    private readonly sessions: Sessions,
    private readonly accounts: Accounts,
  ) {}

  /** For the endpoints that need no session. */
  check(request: FastifyRequest, { keyId, clientId }: Demands): void {
    if (!header(request, 'x-vm-requestid')) throw wrongParameter('X-VM-RequestId');
    if (keyId && !isSame(header(request, 'x-vm-keyid'), keys.id)) {
      throw new Refusal(Code.notPermitted, 'unknown key id');
    }
    if (clientId && !header(request, 'x-vm-clientid')) throw wrongParameter('X-VM-ClientId');
  }

  /** The account that the request speaks for. */
  account(request: FastifyRequest, demands: Demands): Account {
    this.check(request, demands);
    const accountId = this.sessions.accountOf(header(request, 'x-jwttoken'), 'session');
    if (demands.tokens === 'both' || demands.tokens === 'sessionTwice') {
      const kind = demands.tokens === 'both' ? 'vm' : 'session';
      const second = this.sessions.accountOf(header(request, 'x-vm-jwttoken'), kind);
      if (second !== accountId) throw new Refusal(Code.sessionMissing, 'the tokens belong to two accounts');
    }
    const account = this.accounts.withId(accountId);
    if (!account) throw new Refusal(Code.unknownAccount, 'no such account');
    return account;
  }
}
