import type { FastifyRequest } from 'fastify';
import { isEqualInConstantTime } from './ciphers/signatures';
import { keys } from './keys';
import { readString } from './readInput';
import { invalidParameterFailure, RequestFailure, ResponseCode } from './responses';
import type { Sessions } from './sessions';
import type { Account, Accounts } from './store/accounts';

/** The headers that an endpoint requires, in addition to the request ID. */
export interface RequiredHeaders {
  keyId?: boolean;
  clientId?: boolean;
  /** The required tokens: two different ones ("both"), only the session token, or the session token in both headers. */
  tokens?: 'both' | 'session' | 'sessionTwice';
}

export const STANDARD_HEADERS: RequiredHeaders = { keyId: true, tokens: 'both' };
export const HEADERS_WITH_CLIENT_ID: RequiredHeaders = { ...STANDARD_HEADERS, clientId: true };

export function getHeader(request: FastifyRequest, name: string): string {
  const value = request.headers[name];
  return typeof value === 'string' ? value : '';
}

/** Fails if the request names another user or place than those of its account. Both have the same ID here. */
export function checkAccountId({ id }: Account, source: unknown, name: 'placeId' | 'userId'): void {
  if (readString(source, name) !== String(id))
    throw new RequestFailure(ResponseCode.notPermitted, `${name} belongs to another account`);
}

/** Checks the headers of a request before it is processed. */
export class RequestAuthenticator {
  constructor(
    private readonly sessions: Sessions,
    private readonly accounts: Accounts,
  ) {}

  /** Checks all headers except the tokens. This is enough for endpoints that need no session. */
  checkHeaders(request: FastifyRequest, { keyId, clientId }: RequiredHeaders): void {
    if (!getHeader(request, 'x-vm-requestid')) throw invalidParameterFailure('X-VM-RequestId');
    if (keyId && !isEqualInConstantTime(getHeader(request, 'x-vm-keyid'), keys.id)) {
      throw new RequestFailure(ResponseCode.notPermitted, 'unknown key ID');
    }
    if (clientId && !getHeader(request, 'x-vm-clientid')) throw invalidParameterFailure('X-VM-ClientId');
  }

  /** Returns the account that the tokens of the request belong to. */
  authenticate(request: FastifyRequest, requiredHeaders: RequiredHeaders): Account {
    this.checkHeaders(request, requiredHeaders);
    const accountId = this.sessions.verifyToken(getHeader(request, 'x-jwttoken'), 'session');
    if (requiredHeaders.tokens === 'both' || requiredHeaders.tokens === 'sessionTwice') {
      const tokenType = requiredHeaders.tokens === 'both' ? 'vm' : 'session';
      const secondAccountId = this.sessions.verifyToken(getHeader(request, 'x-vm-jwttoken'), tokenType);
      if (secondAccountId !== accountId)
        throw new RequestFailure(ResponseCode.invalidSession, 'the tokens belong to two accounts');
    }
    const account = this.accounts.findById(accountId);
    if (!account) throw new RequestFailure(ResponseCode.unknownAccount, 'the account does not exist');
    return account;
  }
}
