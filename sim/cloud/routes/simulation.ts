import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import type { Faults } from '../faults';
import { readInteger, readOptionalString, requireObject } from '../readInput';
import { RequestFailure, ResponseCode, successResponse } from '../responses';
import { readSupplies } from '../supplies';
import { getServerUrl } from './serverUrls';

const SHOWN_MAIL_COUNT = 5;

/**
 * Adds the endpoints for the panel: the mails that a user would receive, the simulated faults, and what the cloud
 * offers.
 */
export function addSimulationRoutes(app: FastifyInstance, cloud: Cloud, faults: Faults): void {
  app.get('/simulation', async (request) =>
    successResponse({
      faults: faults.wholeCloudFault,
      supplies: cloud.supplies,
      ticket: cloud.reports.getReports('ticket').at(-1),
      mails: cloud.mails.getRecentMails(SHOWN_MAIL_COUNT).map(({ id, email, kind, secret }) => ({
        id,
        email,
        kind,
        content: kind === 'code' ? secret : `${getServerUrl(request)}/reset/${secret}`,
      })),
    }),
  );

  app.get('/simulation/endpoints', async () =>
    successResponse({ endpoints: faults.endpoints, failing: faults.endpointFault }),
  );
  app.put('/simulation/faults', async (request) => {
    faults.setFault(requireObject(request.body, 'body'));
    return successResponse();
  });

  app.put('/simulation/supplies', async (request) => {
    Object.assign(cloud.supplies, readSupplies(requireObject(request.body, 'body')));
    return successResponse();
  });

  // The phone's time can be moved forward on the panel. The cloud follows it.
  app.put('/simulation/clock', async (request) => {
    cloud.clock.advanceTo(readInteger(request.body, 'now'));
    return successResponse();
  });

  // Without an email address, use the account that signed in last.
  app.post('/simulation/other-phone', async (request) => {
    const email = readOptionalString(request.body, 'email');
    const account = email
      ? cloud.accounts.findByEmail(email)
      : cloud.accounts.findById(cloud.sessions.findLatestAccountId() ?? 0);
    if (!account) throw new RequestFailure(ResponseCode.unknownAccount, 'no user is signed in');
    cloud.logIn(account, 'another phone');
    return successResponse();
  });
}
