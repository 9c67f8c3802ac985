/*
 * Signs a user in and answers with session tokens plus the addresses that the app needs next. The
 * route checks the headers first, then the signature, and then finds the account either by email
 * and password or by a provider's token; both ways end in the same `cloud.logIn` call. Failed
 * passwords are counted in the stored account, so a lock carries over from one request to the
 * next. Each check throws when it fails, so the later steps can rely on the earlier ones.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { PasswordDecrypter, verifyPassword } from '../ciphers/passwords';
import { decryptPersonalValue, encryptPersonalValue } from '../ciphers/personalData';
import { createLoginSignature, isEqualInConstantTime } from '../ciphers/signatures';
import type { CloudClock } from '../clock';
import type { Cloud } from '../cloud';
import { keys } from '../keys';
import { getHeader } from '../RequestAuthenticator';
import { readString } from '../readInput';
import { invalidParameterFailure, RequestFailure, ResponseCode, successResponse } from '../responses';
import type { Account } from '../store/accounts';
import type { StoredProfile } from './profile';
import { getBrokerUrl, getFileUrl, getRegionalHost, getServerUrl } from './serverUrls';

const MINUTE_MS = 60 * 1000;
const LOCK_AFTER_FAILURES = 5;
const MAX_FAILURES = 20;
const LOCK_DURATION_MS = 10 * MINUTE_MS;

export const passwordDecrypter = new PasswordDecrypter(keys.passwordPrivateKey);

export function readEmail(body: unknown): string {
  const email = decryptPersonalValue(readString(body, 'user'))?.trim().toLowerCase();
  if (!email || !/^[^\s@]+@[^\s@]+$/.test(email)) throw invalidParameterFailure('user');
  return email;
}

/** Checks that the request was signed recently, by an app that knows the secret. */
function checkSignature(request: FastifyRequest, clock: CloudClock): void {
  const timeStamp = getHeader(request, 'time-stamp');
  if (
    !isEqualInConstantTime(
      getHeader(request, 'x-vm-signature'),
      createLoginSignature(keys.id, keys.secret, timeStamp),
    )
  ) {
    throw new RequestFailure(ResponseCode.notPermitted, 'wrong signature');
  }
  // The time stamp is part of what was signed, so changing it alone already fails the comparison
  // above.
  if (!clock.isRecent(timeStamp)) {
    throw new RequestFailure(ResponseCode.authenticationExpired, 'the signature is too old');
  }
}

function checkNotLocked({ failures, lockedUntil }: Account, now: number): void {
  // This has to come before the temporary lock: the 20th failure also sets `lockedUntil`, and the
  // app would otherwise be told to wait ten minutes.
  if (failures >= MAX_FAILURES) {
    throw new RequestFailure(ResponseCode.accountLockedForGood, 'locked until the password is reset');
  }
  if (lockedUntil > now)
    throw new RequestFailure(ResponseCode.accountLocked, 'too many wrong passwords', lockedUntil);
}

function authenticateByPassword(cloud: Cloud, body: unknown): Account {
  const account = cloud.accounts.findByEmail(readEmail(body));
  if (!account) throw new RequestFailure(ResponseCode.unknownAccount, 'the account does not exist');
  // While a lock lasts, even the right password is refused, and the attempt isn't counted.
  checkNotLocked(account, cloud.now());

  const password = passwordDecrypter.decrypt(readString(body, 'password'));
  if (password === undefined) throw invalidParameterFailure('password');
  // Without a stored password nothing can match, so the attempt counts as a wrong password.
  if (account.password && verifyPassword(password, account.password)) return account;

  const failures = account.failures + 1;
  // With 4 earlier failures, `failures` becomes 5, the remainder is 0 and a ten-minute lock
  // starts. The 6th failure stores 0, which means no lock, until the 10th starts the next one.
  const lockedUntil = failures % LOCK_AFTER_FAILURES === 0 ? cloud.now() + LOCK_DURATION_MS : 0;
  cloud.accounts.update(account.id, { failures, lockedUntil });
  // Checks the new values at once, so the attempt that reaches a limit is already answered with
  // the lock and not with "wrong password".
  checkNotLocked({ ...account, failures, lockedUntil }, cloud.now());
  throw new RequestFailure(ResponseCode.wrongPassword, 'wrong password');
}

/** Returns the account for a token from Google or Apple. It is created at the first login, without a registration. */
function authenticateByIdentity(cloud: Cloud, body: unknown, provider: string): Account {
  const email = cloud.accounts.findIdentityEmail(readString(body, 'third_token'), provider);
  if (!email) throw new RequestFailure(ResponseCode.authenticationExpired, 'unknown sign-in token');
  return cloud.accounts.findByEmail(email) ?? cloud.accounts.addAccount(email, null);
}

export function addLoginRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/user/regular/login', async (request) => {
    cloud.authenticator.checkHeaders(request, { keyId: true, clientId: true });
    if (!getHeader(request, 'phone-model')) throw invalidParameterFailure('Phone-Model');
    checkSignature(request, cloud.clock);

    const type = readString(request.body, 'type');
    if (!['email', 'google', 'apple'].includes(type)) throw invalidParameterFailure('type');
    const account =
      type === 'email'
        ? authenticateByPassword(cloud, request.body)
        : authenticateByIdentity(cloud, request.body, type);

    const tokens = cloud.logIn(account, getHeader(request, 'x-vm-clientid'));
    const profile = cloud.documents.loadDocument<StoredProfile>(account.id, 'profile');
    return successResponse({
      ...tokens,
      userVO: {
        userId: account.id,
        nickName: profile?.nickName ?? '',
        email: encryptPersonalValue(account.email),
        headUrl: profile?.head ? getFileUrl(request, profile.head) : '',
        host: getRegionalHost(request),
        appMqUrl: getBrokerUrl(request),
        token: account.pushToken,
        groupId: account.id,
        placeId: account.id,
        fileUrl: getServerUrl(request),
      },
    });
  });
}
