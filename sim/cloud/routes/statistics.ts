import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { WatchFunction } from '../functions';
import { type Demands, standard } from '../gate';
import { optionalText, text, wholeNumber } from '../input';
import { isDate, isInstant } from '../localTime';
import { activityStatistics, loadStatistics, scoreStatistics } from '../statistics/daily';
import { daysBetween, type Part, periodAround } from '../statistics/period';
import { isSampled, sampleStatistics } from '../statistics/samples';
import { SLEEP_MARGIN, sleepStatistics } from '../statistics/sleep';
import type { Account } from '../store/accounts';

export function requestedPeriod(cloud: Cloud, account: Account, request: FastifyRequest) {
  const date = text(request.query, 'date');
  const localTime = cloud.localTime(account);
  const period = isDate(date) && periodAround(text(request.params, 'condition'), date, localTime);
  if (!period) throw wrongParameter('condition or date');
  return { period, localTime };
}

/** Figures worked out from the stored records at every question. */
export function addStatistics(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/function/:functionId/log/:condition', async (request) => {
    const account = cloud.gate.account(request, standard);
    const functionId = wholeNumber(request.params, 'functionId');
    const { period, localTime } = requestedPeriod(cloud, account, request);
    const deviceId = optionalText(request.query, 'deviceId');
    const query = { functionId, deviceId };

    if (functionId === WatchFunction.sleep) {
      const [from, to] = [period.from - SLEEP_MARGIN, period.to + SLEEP_MARGIN];
      const records = cloud.records.all(account.id, { ...query, from, to });
      return success(sleepStatistics(records, period, localTime));
    }
    if (isSampled(functionId)) {
      const recordsOf = ({ from, to }: Part) =>
        period.parts.length === 1
          ? cloud.records.all(account.id, { ...query, from, to })
          : cloud.records.tally(account.id, { ...query, from, to });
      return success(sampleStatistics(functionId, period.parts, recordsOf, localTime));
    }
    throw wrongParameter('functionId');
  });

  const dayRange = (request: FastifyRequest, demands: Demands, functionId: number) => {
    const account = cloud.gate.account(request, demands);
    const localTime = cloud.localTime(account);
    const { query } = request;
    const [start, end] = [wholeNumber(query, 'startTime'), wholeNumber(query, 'endTime')];
    if (!isInstant(start) || !isInstant(end)) throw wrongParameter('startTime or endTime');
    const period = daysBetween(start, end, localTime);
    const deviceId = optionalText(query, 'deviceId');
    const { from, to } = period;
    return { records: cloud.records.all(account.id, { functionId, deviceId, from, to }), period, localTime };
  };

  app.get('/quorvan/v4/watch/user/activity/statistics/day', async (request) => {
    const demands = { keyId: true, clientId: true, tokens: 'session' } as const;
    const { records, period, localTime } = dayRange(request, demands, WatchFunction.activity);
    const dateType = text(request.query, 'dateType');
    if (dateType !== '1' && dateType !== '2') throw wrongParameter('dateType');
    return success(activityStatistics(records, period, localTime, dateType === '1'));
  });

  const withoutKeyId = { clientId: true, tokens: 'both' } as const;
  app.get('/quorvan/v4/watch/user/pai/statistics/day', async (request) => {
    const { records, period } = dayRange(request, withoutKeyId, WatchFunction.vitalityScore);
    return success(scoreStatistics(records, period));
  });
  app.get('/quorvan/v4/watch/user/trainingload/statistics/day', async (request) => {
    const { records, period } = dayRange(request, withoutKeyId, WatchFunction.workout);
    return success(loadStatistics(records, period));
  });
}
