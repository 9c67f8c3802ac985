import type { FastifyInstance, FastifyRequest } from 'fastify';
import { isPassword, PasswordKey } from '../ciphers/passwords';
import { decryptPersonalValue, encryptPersonalValue } from '../ciphers/personalData';
import { isSame, requestSignature } from '../ciphers/signatures';
import type { CloudClock } from '../clock';
import type { Cloud } from '../cloud';
import { Code, Refusal, success, wrongParameter } from '../envelope';
import { header } from '../gate';
import { text } from '../input';
import { keys } from '../keys';
import type { Account } from '../store/accounts';
import { brokerAddress, fileAddress, fileRoot, regionalHost } from './addresses';
import type { StoredProfile } from './profile';

const MINUTE = 60 * 1000;
const FAILURES_TO_LOCK = 5;
const FAILURES_TO_LOCK_FOR_GOOD = 20;
const LOCK_TIME = 10 * MINUTE;

export const passwordKey = new PasswordKey(keys.password);

export function emailOf(body: unknown): string {
  const email = decryptPersonalValue(text(body, 'user'))?.trim().toLowerCase();
  if (!email || !/^[^\s@]+@[^\s@]+$/.test(email)) throw wrongParameter('user');
  return email;
}

/** Only the phone that holds the secret can have made the signature, and only just now. */
function checkSignature(request: FastifyRequest, clock: CloudClock): void {
  const timeStamp = header(request, 'time-stamp');
  if (!isSame(header(request, 'x-vm-signature'), requestSignature(keys.id, keys.secret, timeStamp))) {
    throw new Refusal(Code.notPermitted, 'wrong signature');
  }
  if (!clock.isRecent(timeStamp)) {
    throw new Refusal(Code.authenticationExpired, 'the signature is too old');
  }
}

function refuseLocked({ failures, lockedUntil }: Account, now: number): void {
  if (failures >= FAILURES_TO_LOCK_FOR_GOOD) {
    throw new Refusal(Code.accountLockedForGood, 'locked until the password is reset');
  }
  if (lockedUntil > now) throw new Refusal(Code.accountLocked, 'too many wrong passwords', lockedUntil);
}

function accountByPassword(cloud: Cloud, body: unknown): Account {
  const account = cloud.accounts.withEmail(emailOf(body));
  if (!account) throw new Refusal(Code.unknownAccount, 'no such account');
  refuseLocked(account, cloud.now());

  const password = passwordKey.open(text(body, 'password'));
  if (password === undefined) throw wrongParameter('password');
  if (account.password && isPassword(password, account.password)) return account;

  const failures = account.failures + 1;
  const lockedUntil = failures % FAILURES_TO_LOCK === 0 ? cloud.now() + LOCK_TIME : 0;
  cloud.accounts.change(account.id, { failures, lockedUntil });
  refuseLocked({ ...account, failures, lockedUntil }, cloud.now());
  throw new Refusal(Code.wrongPassword, 'wrong password');
}

/** People who come from another service need no registration. */
function accountByIdentity(cloud: Cloud, body: unknown, provider: string): Account {
  const email = cloud.accounts.identityEmail(text(body, 'third_token'), provider);
  if (!email) throw new Refusal(Code.authenticationExpired, 'unknown sign-in token');
  return cloud.accounts.withEmail(email) ?? cloud.accounts.add(email, null);
}

export function addLogin(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/user/regular/login', async (request) => {
    cloud.gate.check(request, { keyId: true, clientId: true });
    if (!header(request, 'phone-model')) throw wrongParameter('Phone-Model');
    checkSignature(request, cloud.clock);

    const type = text(request.body, 'type');
    if (!['email', 'google', 'apple'].includes(type)) throw wrongParameter('type');
    const account =
      type === 'email'
        ? accountByPassword(cloud, request.body)
        : accountByIdentity(cloud, request.body, type);

    const tokens = cloud.signIn(account, header(request, 'x-vm-clientid'));
    const profile = cloud.documents.read<StoredProfile>(account.id, 'profile');
    return success({
      ...tokens,
      userVO: {
        userId: account.id,
        nickName: profile?.nickName ?? '',
        email: encryptPersonalValue(account.email),
        headUrl: profile?.head ? fileAddress(request, profile.head) : '',
        host: regionalHost(request),
        appMqUrl: brokerAddress(request),
        token: account.pushToken,
        groupId: account.id,
        placeId: account.id,
        fileUrl: fileRoot(request),
      },
    });
  });
}
