import { randomInt } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { hashPassword, isAcceptablePassword } from '../ciphers/passwords';
import type { Cloud } from '../cloud';
import { Code, Refusal, success, wrongParameter } from '../envelope';
import { checkOwnId, header, withClient } from '../gate';
import { text } from '../input';
import { emailOf, passwordKey } from './login';
import { sendResetMail } from './passwordReset';

const MINUTE = 60 * 1000;
const CODE_PAUSE = MINUTE;
const CODE_AGE = 10 * MINUTE;
const CODE_TRIES = 5;

function useCode(cloud: Cloud, email: string, code: string): void {
  const mail = cloud.mails.latest(email, 'code');
  if (!mail) throw new Refusal(Code.wrongCode, 'no code was sent');
  if (mail.used || mail.failures >= CODE_TRIES || cloud.now() - mail.sentAt > CODE_AGE) {
    throw new Refusal(Code.codeExpired, 'the code no longer holds');
  }
  if (mail.secret !== code) {
    cloud.mails.countFailure(mail.id);
    throw new Refusal(Code.wrongCode, 'wrong code');
  }
  cloud.mails.markUsed(mail.id);
}

/** Registration, the end of a session, and its renewal. */
export function addAccount(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/user/verificationCode', async (request) => {
    cloud.gate.check(request, { keyId: true });
    const email = emailOf(request.body);
    const previous = cloud.mails.latest(email, 'code');
    if (previous && cloud.now() - previous.sentAt < CODE_PAUSE) {
      throw new Refusal(Code.codeTooSoon, 'a code was sent just now');
    }
    cloud.mails.send(email, 'code', String(randomInt(1_000_000)).padStart(6, '0'), cloud.now());
    return success();
  });

  app.post('/vm/v4/watch/user/regular/register', async (request) => {
    cloud.gate.check(request, { keyId: true, clientId: true });
    const email = emailOf(request.body);
    const password = passwordKey.open(text(request.body, 'password'));
    if (!password || !isAcceptablePassword(password)) throw wrongParameter('password');
    if (cloud.accounts.withEmail(email)) throw new Refusal(Code.emailTaken, 'the address has an account');
    useCode(cloud, email, text(request.body, 'code'));
    cloud.accounts.add(email, hashPassword(password));
    return success();
  });

  app.post('/vm/v4/watch/user/refreshPassword', async (request) => {
    cloud.gate.check(request, { keyId: true, clientId: true });
    const account = cloud.accounts.withEmail(emailOf(request.body));
    if (!account) throw new Refusal(Code.unknownAccount, 'no such account');
    sendResetMail(cloud, account.email);
    return success();
  });

  app.delete('/vm/v4/watch/user/session', async (request) => {
    cloud.gate.check(request, withClient);
    const accountId = cloud.sessions.close(header(request, 'x-jwttoken'), header(request, 'x-vm-jwttoken'));
    const account = cloud.accounts.withId(accountId);
    const clientId = header(request, 'x-vm-clientid');
    if (account?.clientId === clientId && cloud.sessions.isClosed(accountId, clientId)) {
      cloud.accounts.change(accountId, { clientId: '' });
    }
    return success();
  });

  app.get('/vm/v4/watch/user/client/check', async (request) => {
    const account = cloud.gate.account(request, { keyId: true, clientId: true, tokens: 'session' });
    checkOwnId(account, request.query, 'userId');
    return success(account.clientId === header(request, 'x-vm-clientid'));
  });

  app.get('/vm/v4/watch/user/refreshtoken', async (request) => {
    cloud.gate.check(request, { keyId: true });
    const refreshToken = text(request.query, 'refreshToken');
    return success(cloud.sessions.refresh(refreshToken, header(request, 'x-vm-jwttoken')));
  });

  app.get('/vm/v4/watch/user/currentTime', async () => success(cloud.now()));
}
