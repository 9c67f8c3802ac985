import { randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { hashPassword, isAcceptablePassword } from '../ciphers/passwords';
import type { Cloud } from '../cloud';
import { optionalText, text } from '../input';
import type { Mail } from '../store/mails';
import { page } from './page';

const LINK_AGE = 30 * 60 * 1000;

export function sendResetMail(cloud: Cloud, email: string): void {
  cloud.mails.send(email, 'reset', randomBytes(24).toString('hex'), cloud.now());
}

function form(hint: string): string {
  return page(
    'Choose a new password',
    `<p>${hint}</p>
    <form method="post">
      <label>New password <input name="password" type="password" autocomplete="new-password" required></label>
      <button>Save</button>
    </form>`,
  );
}

const HINT = '8 to 16 characters, with a capital letter, a small letter and a digit.';
const EXPIRED = page('This link no longer works', '<p>Ask for a new mail in the app.</p>');
const DONE = page('Your password has been changed', '<p>You can sign in with it now.</p>');

/** The page behind the reset mail. The app itself never asks for the new password. */
export function addPasswordReset(app: FastifyInstance, cloud: Cloud): void {
  const openMail = (params: unknown): Mail | undefined => {
    const mail = cloud.mails.withSecret('reset', text(params, 'secret'));
    const isLatest = mail !== undefined && cloud.mails.latest(mail.email, 'reset')?.id === mail.id;
    return isLatest && !mail.used && cloud.now() - mail.sentAt <= LINK_AGE ? mail : undefined;
  };

  app.get('/reset/:secret', async (request, reply) =>
    reply.type('text/html').send(openMail(request.params) ? form(HINT) : EXPIRED),
  );

  app.post('/reset/:secret', async (request, reply) => {
    reply.type('text/html');
    const mail = openMail(request.params);
    const account = mail && cloud.accounts.withEmail(mail.email);
    if (!account) return reply.send(EXPIRED);

    const password = optionalText(request.body, 'password');
    if (!isAcceptablePassword(password)) return reply.send(form(`That password won't do: ${HINT}`));

    cloud.database.transaction(() => {
      cloud.mails.markUsed(mail.id);
      cloud.accounts.change(account.id, { password: hashPassword(password), failures: 0, lockedUntil: 0 });
      cloud.sessions.closeAll(account.id);
    });
    cloud.push.send(account.id, account.clientId, { tag: 'change_password' });
    return reply.send(DONE);
  });
}
