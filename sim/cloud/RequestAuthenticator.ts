import type { FastifyRequest } from 'fastify';
import { isEqualInConstantTime } from './ciphers/signatures';
import { keys } from './keys';
import { readString } from './readInput';
import { invalidParameterFailure, RequestFailure, ResponseCode } from './responses';
import type { Sessions } from './sessions';
import type { Account, Accounts } from './store/accounts';

/** Which headers an endpoint insists on, besides the request id. */
export interface RequiredHeaders {
  keyId?: boolean;
  clientId?: boolean;
  /** Whose tokens: of the session in both headers, the session's alone, or the session's written twice. */
  tokens?: 'both' | 'session' | 'sessionTwice';
}

export const STANDARD_HEADERS: RequiredHeaders = { keyId: true, tokens: 'both' };
export const WITH_CLIENT_ID: RequiredHeaders = { ...STANDARD_HEADERS, clientId: true };

export function getHeader(request: FastifyRequest, name: string): string {
  const value = request.headers[name];
  return typeof value === 'string' ? value : '';
}

/** Refuses a request that names another place or user than its account's: the two are the same here. */
export function checkAccountId({ id }: Account, source: unknown, name: 'placeId' | 'userId'): void {
  if (readString(source, name) !== String(id))
    throw new RequestFailure(ResponseCode.notPermitted, `${name} of another account`);
}

/** Looks at the headers of a request before anything is done for it. */
export class RequestAuthenticator {
  constructor(
    private readonly sessions: Sessions,
    private readonly accounts: Accounts,
  ) {}

  /** For the endpoints that need no session. */
  checkHeaders(request: FastifyRequest, { keyId, clientId }: RequiredHeaders): void {
    if (!getHeader(request, 'x-vm-requestid')) throw invalidParameterFailure('X-VM-RequestId');
    if (keyId && !isEqualInConstantTime(getHeader(request, 'x-vm-keyid'), keys.id)) {
      throw new RequestFailure(ResponseCode.notPermitted, 'unknown key id');
    }
    if (clientId && !getHeader(request, 'x-vm-clientid')) throw invalidParameterFailure('X-VM-ClientId');
  }

  /** The account that the request speaks for. */
  getAccount(request: FastifyRequest, requiredHeaders: RequiredHeaders): Account {
    this.checkHeaders(request, requiredHeaders);
    const accountId = this.sessions.getAccountId(getHeader(request, 'x-jwttoken'), 'session');
    if (requiredHeaders.tokens === 'both' || requiredHeaders.tokens === 'sessionTwice') {
      const tokenType = requiredHeaders.tokens === 'both' ? 'vm' : 'session';
      const secondAccountId = this.sessions.getAccountId(getHeader(request, 'x-vm-jwttoken'), tokenType);
      if (secondAccountId !== accountId)
        throw new RequestFailure(ResponseCode.invalidSession, 'the tokens belong to two accounts');
    }
    const account = this.accounts.findById(accountId);
    if (!account) throw new RequestFailure(ResponseCode.unknownAccount, 'no such account');
    return account;
  }
}
