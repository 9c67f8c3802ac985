import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Cloud } from '../cloud';
import { isDate, isSupportedTime } from '../localTime';
import { type RequiredHeaders, STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger, readOptionalString, readString } from '../readInput';
import { RecordFunction } from '../recordFunctions';
import { invalidParameterFailure, successResponse } from '../responses';
import { calculateActivity, calculateTrainingLoad, calculateVitalityScores } from '../statistics/daily';
import { getDailyPeriod, getPeriodAround, type PeriodPart } from '../statistics/period';
import { calculateSampleStatistics, isSampleFunction } from '../statistics/samples';
import { calculateSleepStatistics, SLEEP_MARGIN_MS } from '../statistics/sleep';
import type { Account } from '../store/accounts';

export function readPeriod(cloud: Cloud, account: Account, request: FastifyRequest) {
  const date = readString(request.query, 'date');
  const localTime = cloud.getLocalTime(account);
  const period = isDate(date) && getPeriodAround(readString(request.params, 'condition'), date, localTime);
  if (!period) throw invalidParameterFailure('condition or date');
  return { period, localTime };
}

/** Adds the endpoints for statistics, which are calculated from the stored records at each request. */
export function addStatisticsRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/function/:functionId/log/:condition', async (request) => {
    const account = cloud.authenticator.getAccount(request, STANDARD_HEADERS);
    const functionId = readInteger(request.params, 'functionId');
    const { period, localTime } = readPeriod(cloud, account, request);
    const deviceId = readOptionalString(request.query, 'deviceId');
    const query = { functionId, deviceId };

    if (functionId === RecordFunction.sleep) {
      const [from, to] = [period.from - SLEEP_MARGIN_MS, period.to + SLEEP_MARGIN_MS];
      const records = cloud.records.getRecords(account.id, { ...query, from, to });
      return successResponse(calculateSleepStatistics(records, period, localTime));
    }
    if (isSampleFunction(functionId)) {
      const getRecords = ({ from, to }: PeriodPart) =>
        period.parts.length === 1
          ? cloud.records.getRecords(account.id, { ...query, from, to })
          : cloud.records.countValues(account.id, { ...query, from, to });
      return successResponse(calculateSampleStatistics(functionId, period.parts, getRecords, localTime));
    }
    throw invalidParameterFailure('functionId');
  });

  const getDailyRecords = (request: FastifyRequest, requiredHeaders: RequiredHeaders, functionId: number) => {
    const account = cloud.authenticator.getAccount(request, requiredHeaders);
    const localTime = cloud.getLocalTime(account);
    const { query } = request;
    const [start, end] = [readInteger(query, 'startTime'), readInteger(query, 'endTime')];
    if (!isSupportedTime(start) || !isSupportedTime(end))
      throw invalidParameterFailure('startTime or endTime');
    const period = getDailyPeriod(start, end, localTime);
    const deviceId = readOptionalString(query, 'deviceId');
    const { from, to } = period;
    return {
      records: cloud.records.getRecords(account.id, { functionId, deviceId, from, to }),
      period,
      localTime,
    };
  };

  app.get('/quorvan/v4/watch/user/activity/statistics/day', async (request) => {
    const requiredHeaders = { keyId: true, clientId: true, tokens: 'session' } as const;
    const { records, period, localTime } = getDailyRecords(request, requiredHeaders, RecordFunction.activity);
    const dateType = readString(request.query, 'dateType');
    if (dateType !== '1' && dateType !== '2') throw invalidParameterFailure('dateType');
    return successResponse(calculateActivity(records, period, localTime, dateType === '1'));
  });

  const withoutKeyId = { clientId: true, tokens: 'both' } as const;
  app.get('/quorvan/v4/watch/user/pai/statistics/day', async (request) => {
    const { records, period } = getDailyRecords(request, withoutKeyId, RecordFunction.vitalityScore);
    return successResponse(calculateVitalityScores(records, period));
  });
  app.get('/quorvan/v4/watch/user/trainingload/statistics/day', async (request) => {
    const { records, period } = getDailyRecords(request, withoutKeyId, RecordFunction.workout);
    return successResponse(calculateTrainingLoad(records, period));
  });
}
