/*
 * Lets a user choose a new password through a mailed link that contains a random secret. Both
 * routes look the secret up with the same test, so the form is shown and accepted under the same
 * conditions. A successful change uses up the link, lifts locks on the account and ends its
 * sessions.
 */
import { randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { IPHONE_PASSWORD_RULES } from '../../../src/account/inputRules';
import { hashPassword, isValidPassword } from '../ciphers/passwords';
import type { Cloud } from '../cloud';
import { readOptionalString, readString } from '../readInput';
import type { Mail } from '../store/mails';
import { renderPage } from './renderPage';

const MAX_LINK_AGE_MS = 30 * 60 * 1000;

export function sendResetMail(cloud: Cloud, email: string): void {
  cloud.mails.addMail(email, 'reset', randomBytes(24).toString('hex'), cloud.now());
}

function renderPasswordForm(hint: string): string {
  return renderPage(
    'Choose a new password',
    `<p>${hint}</p>
    <form method="post">
      <label>New password <input name="password" type="password" autocomplete="new-password" required
        passwordrules="${IPHONE_PASSWORD_RULES}"></label>
      <button>Save</button>
    </form>`,
  );
}

const PASSWORD_HINT = '8 to 16 characters, with a capital letter, a small letter and a digit.';
const EXPIRED_PAGE = renderPage('This link no longer works', '<p>Ask for a new mail in the app.</p>');
const PASSWORD_CHANGED_PAGE = renderPage(
  'Your password has been changed',
  '<p>You can sign in with it now.</p>',
);

/** Adds the web page behind the link in the reset mail. The app itself never asks for the new password. */
export function addPasswordResetRoutes(app: FastifyInstance, cloud: Cloud): void {
  const findValidResetMail = (params: unknown): Mail | undefined => {
    const mail = cloud.mails.findMailBySecret('reset', readString(params, 'secret'));
    // Asking for another mail disables the links in earlier ones, even if they are younger than 30
    // minutes.
    const isLatest = mail !== undefined && cloud.mails.findLatestMail(mail.email, 'reset')?.id === mail.id;
    return isLatest && !mail.used && cloud.now() - mail.sentAt <= MAX_LINK_AGE_MS ? mail : undefined;
  };

  app.get('/reset/:secret', async (request, reply) =>
    reply
      .type('text/html')
      .send(findValidResetMail(request.params) ? renderPasswordForm(PASSWORD_HINT) : EXPIRED_PAGE),
  );

  app.post('/reset/:secret', async (request, reply) => {
    reply.type('text/html');
    // The link is tested again because it can expire or be used while the form is open.
    const mail = findValidResetMail(request.params);
    const account = mail && cloud.accounts.findByEmail(mail.email);
    if (!account) return reply.send(EXPIRED_PAGE);

    const password = readOptionalString(request.body, 'password');
    // The mail isn't marked as used yet, so the user can try again with the same link.
    if (!isValidPassword(password))
      return reply.send(renderPasswordForm(`That password won't do: ${PASSWORD_HINT}`));

    // These changes belong together: a link that is used up while the old password stays would
    // force the user to start over. Setting `failures` to 0 also ends the lock that otherwise
    // lasts for good.
    cloud.database.runInTransaction(() => {
      cloud.mails.markAsUsed(mail.id);
      cloud.accounts.update(account.id, { password: hashPassword(password), failures: 0, lockedUntil: 0 });
      cloud.sessions.endAllSessions(account.id);
    });
    // Sent after the transaction, so the phone isn't told about a change that failed.
    cloud.push.send(account.id, account.clientId, { tag: 'change_password' });
    return reply.send(PASSWORD_CHANGED_PAGE);
  });
}
