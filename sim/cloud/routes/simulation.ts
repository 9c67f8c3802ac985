import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { Code, Refusal, success } from '../envelope';
import type { Faults } from '../faults';
import { optionalText, record, wholeNumber } from '../input';
import { readSupplies } from '../supplies';
import { fileRoot } from './addresses';

const SHOWN_MAILS = 5;

/** For the panel beside the phone: what a person would see in their mailbox, and what may go wrong. */
export function addSimulation(app: FastifyInstance, cloud: Cloud, faults: Faults): void {
  app.get('/simulation', async (request) =>
    success({
      faults: faults.everywhere,
      supplies: cloud.supplies,
      ticket: cloud.reports.all('ticket').at(-1),
      mails: cloud.mails.recent(SHOWN_MAILS).map(({ id, email, kind, secret }) => ({
        id,
        email,
        kind,
        content: kind === 'code' ? secret : `${fileRoot(request)}/reset/${secret}`,
      })),
    }),
  );

  app.get('/simulation/endpoints', async () => success(faults.endpoints));
  app.put('/simulation/faults', async (request) => {
    faults.change(record(request.body, 'body'));
    return success();
  });

  app.put('/simulation/supplies', async (request) => {
    Object.assign(cloud.supplies, readSupplies(record(request.body, 'body')));
    return success();
  });

  // Time may pass faster for the phone than on this machine.
  app.put('/simulation/clock', async (request) => {
    cloud.clock.follow(wholeNumber(request.body, 'now'));
    return success();
  });

  // Without an address it is the account that signed in last.
  app.post('/simulation/other-phone', async (request) => {
    const email = optionalText(request.body, 'email');
    const account = email
      ? cloud.accounts.withEmail(email)
      : cloud.accounts.withId(cloud.sessions.latestAccount() ?? 0);
    if (!account) throw new Refusal(Code.unknownAccount, 'nobody is signed in');
    cloud.signIn(account, 'another phone');
    return success();
  });
}
