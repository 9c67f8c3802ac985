/*
 * Handles the life of an account outside the login itself: a mailed code is requested, then used
 * up by the registration, and later requests reset the password, end or renew the session and set
 * the time zone. Routes check the headers or authenticate before they read other input, and report
 * problems by throwing. Codes are kept as mails in the cloud's store, where verifyCode tracks
 * their age, failures and use.
 */
import { randomInt } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { hashPassword, isValidPassword } from '../ciphers/passwords';
import type { Cloud } from '../cloud';
import { addDemoRecords, DEMO_EMAIL } from '../demo';
import { LocalTimeConverter } from '../localTime';
import { checkAccountId, getHeader, HEADERS_WITH_CLIENT_ID } from '../RequestAuthenticator';
import { readString } from '../readInput';
import { invalidParameterFailure, RequestFailure, ResponseCode, successResponse } from '../responses';
import { passwordDecrypter, readEmail } from './login';
import { sendResetMail } from './passwordReset';

const MINUTE_MS = 60 * 1000;
const MIN_CODE_INTERVAL_MS = MINUTE_MS;
const MAX_CODE_AGE_MS = 10 * MINUTE_MS;
const MAX_CODE_FAILURES = 5;

/**
 * Checks only the latest code mail of the address, so requesting a new code makes an earlier one
 * useless. Returns nothing on success and throws otherwise.
 */
function verifyCode(cloud: Cloud, email: string, code: string): void {
  const mail = cloud.mails.findLatestMail(email, 'code');
  if (!mail) throw new RequestFailure(ResponseCode.wrongVerificationCode, 'no verification code was sent');
  // These tests come before the comparison, so after five wrong attempts even the right code is
  // refused. A code that is exactly ten minutes old still passes.
  if (mail.used || mail.failures >= MAX_CODE_FAILURES || cloud.now() - mail.sentAt > MAX_CODE_AGE_MS) {
    throw new RequestFailure(ResponseCode.codeExpired, 'the verification code has expired');
  }
  if (mail.secret !== code) {
    cloud.mails.incrementFailures(mail.id);
    throw new RequestFailure(ResponseCode.wrongVerificationCode, 'wrong verification code');
  }
  // Marked only after a match, so that a code works for one registration.
  cloud.mails.markAsUsed(mail.id);
}

/** Adds the endpoints for registration, logout, renewing the tokens, and the time zone. */
export function addAccountRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/user/verificationCode', async (request) => {
    cloud.authenticator.checkHeaders(request, { keyId: true });
    const email = readEmail(request.body);
    const previousMail = cloud.mails.findLatestMail(email, 'code');
    // The interval counts from the latest mail: a request 59 seconds after it is refused, and one
    // after 60 seconds is accepted.
    if (previousMail && cloud.now() - previousMail.sentAt < MIN_CODE_INTERVAL_MS) {
      throw new RequestFailure(
        ResponseCode.codeRequestedTooSoon,
        'a verification code was sent less than a minute ago',
      );
    }
    // The upper bound of randomInt is exclusive, so the number has at most six digits. Padding
    // keeps the length constant: 42 becomes 000042.
    cloud.mails.addMail(email, 'code', String(randomInt(1_000_000)).padStart(6, '0'), cloud.now());
    return successResponse();
  });

  app.post('/vm/v4/watch/user/regular/register', async (request) => {
    cloud.authenticator.checkHeaders(request, { keyId: true, clientId: true });
    const email = readEmail(request.body);
    const password = passwordDecrypter.decrypt(readString(request.body, 'password'));
    if (!password || !isValidPassword(password)) throw invalidParameterFailure('password');
    if (cloud.accounts.findByEmail(email))
      throw new RequestFailure(ResponseCode.emailTaken, 'the email address already has an account');
    // The code is checked last because a successful check uses it up. A request that fails over
    // its password or a taken address leaves the code usable.
    verifyCode(cloud, email, readString(request.body, 'code'));
    cloud.accounts.addAccount(email, hashPassword(password));
    return successResponse();
  });

  app.post('/vm/v4/watch/user/refreshPassword', async (request) => {
    cloud.authenticator.checkHeaders(request, { keyId: true, clientId: true });
    const account = cloud.accounts.findByEmail(readEmail(request.body));
    if (!account) throw new RequestFailure(ResponseCode.unknownAccount, 'the account does not exist');
    sendResetMail(cloud, account.email);
    return successResponse();
  });

  app.delete('/vm/v4/watch/user/session', async (request) => {
    cloud.authenticator.checkHeaders(request, HEADERS_WITH_CLIENT_ID);
    const accountId = cloud.sessions.endSession(
      getHeader(request, 'x-jwttoken'),
      getHeader(request, 'x-vm-jwttoken'),
    );
    const account = cloud.accounts.findById(accountId);
    const clientId = getHeader(request, 'x-vm-clientid');
    // The account forgets its client only if this client is the one it names and its tokens are
    // revoked. A logout on a phone that has since been replaced by another therefore leaves the
    // newer client in place.
    if (account?.clientId === clientId && cloud.sessions.areTokensRevoked(accountId, clientId)) {
      cloud.accounts.update(accountId, { clientId: '' });
    }
    return successResponse();
  });

  app.get('/vm/v4/watch/user/client/check', async (request) => {
    const account = cloud.authenticator.authenticate(request, {
      keyId: true,
      clientId: true,
      tokens: 'session',
    });
    checkAccountId(account, request.query, 'userId');
    // A different client is not a failure here: the response has the success code, and data is
    // false.
    return successResponse(account.clientId === getHeader(request, 'x-vm-clientid'));
  });

  app.get('/vm/v4/watch/user/refreshtoken', async (request) => {
    cloud.authenticator.checkHeaders(request, { keyId: true });
    const refreshToken = readString(request.query, 'refreshToken');
    return successResponse(cloud.sessions.renewTokens(refreshToken, getHeader(request, 'x-vm-jwttoken')));
  });

  app.post('/vm/v4/watch/user/timezone', async (request) => {
    const account = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    const timeZone = readString(request.query, 'timezone');
    if (!LocalTimeConverter.isTimeZone(timeZone)) throw invalidParameterFailure('timezone');
    // The stored time zone doubles as a marker: demo records are added only while the demo account
    // has none. The update below sets it, so later changes of the zone don't add them again.
    if (account.email === DEMO_EMAIL && !account.timeZone) addDemoRecords(cloud, account.id, timeZone);
    cloud.accounts.update(account.id, { timeZone });
    return successResponse();
  });

  app.get('/vm/v4/watch/user/currentTime', async () => successResponse(cloud.now()));
}
