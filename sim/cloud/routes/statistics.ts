/*
 * Answers requests for statistics by working out a period, loading the records in it and handing
 * both to a calculation. The general route takes a date and a condition and picks the calculation
 * by function id. The daily routes take a start and an end time, share one loader and each use a
 * fixed type of record. Authentication has to come first, because the time converter and the
 * records depend on the account.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Cloud } from '../cloud';
import { isDateString, isSupportedTime } from '../localTime';
import { type RequiredHeaders, STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger, readOptionalString, readString } from '../readInput';
import { RecordType } from '../recordTypes';
import { invalidParameterFailure, successResponse } from '../responses';
import { calculateActivity, calculateTrainingLoad, calculateVitalityScores } from '../statistics/daily';
import { getDailyPeriod, getPeriodAround, type PeriodPart } from '../statistics/period';
import { calculateSampleStatistics, isSampleRecordType } from '../statistics/samples';
import { calculateSleepStatistics, SLEEP_MARGIN_MS } from '../statistics/sleep';
import type { Account } from '../store/accounts';

export function readPeriod(cloud: Cloud, account: Account, request: FastifyRequest) {
  const date = readString(request.query, 'date');
  const timeConverter = cloud.getTimeConverter(account);
  // A malformed date gives false and skips the period lookup, so bad dates and unknown conditions
  // end in the same failure below.
  const period =
    isDateString(date) && getPeriodAround(readString(request.params, 'condition'), date, timeConverter);
  if (!period) throw invalidParameterFailure('condition or date');
  return { period, timeConverter };
}

/** Adds the endpoints for statistics, which are calculated from the stored records at each request. */
export function addStatisticsRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/function/:functionId/log/:condition', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const functionId = readInteger(request.params, 'functionId');
    const { period, timeConverter } = readPeriod(cloud, account, request);
    const deviceId = readOptionalString(request.query, 'deviceId');
    const recordQuery = { functionId, deviceId };

    if (functionId === RecordType.sleep) {
      // Sleep can begin before the period or end after it, so records are loaded with a margin on
      // both sides. The calculation still gets the period without the margin.
      const [from, to] = [period.from - SLEEP_MARGIN_MS, period.to + SLEEP_MARGIN_MS];
      const records = cloud.records.getRecords(account.id, { ...recordQuery, from, to });
      return successResponse(calculateSleepStatistics(records, period, timeConverter));
    }
    if (isSampleRecordType(functionId)) {
      // Called with one part of the period at a time, so `from` and `to` are the limits of that
      // part. A period with a single part loads the records themselves; one with several parts
      // loads value counts instead.
      const getPartRecords = ({ from, to }: PeriodPart) =>
        period.parts.length === 1
          ? cloud.records.getRecords(account.id, { ...recordQuery, from, to })
          : cloud.records.getValueCounts(account.id, { ...recordQuery, from, to });
      return successResponse(
        calculateSampleStatistics(functionId, period.parts, getPartRecords, timeConverter),
      );
    }
    // Reached by ids that are neither sleep nor a sample type.
    throw invalidParameterFailure('functionId');
  });

  // Does the common work of the daily routes. The headers are a parameter because the routes don't
  // all require the same ones.
  const getDailyRecords = (request: FastifyRequest, requiredHeaders: RequiredHeaders, functionId: number) => {
    const account = cloud.authenticator.authenticate(request, requiredHeaders);
    const timeConverter = cloud.getTimeConverter(account);
    const { query } = request;
    const [start, end] = [readInteger(query, 'startTime'), readInteger(query, 'endTime')];
    if (!isSupportedTime(start) || !isSupportedTime(end))
      throw invalidParameterFailure('startTime or endTime');
    const period = getDailyPeriod(start, end, timeConverter);
    const deviceId = readOptionalString(query, 'deviceId');
    // The query uses the limits of the calculated period, not the times that were sent, so records
    // and period match in the calculation.
    const { from, to } = period;
    return {
      records: cloud.records.getRecords(account.id, { functionId, deviceId, from, to }),
      period,
      timeConverter,
    };
  };

  app.get('/quorvan/v4/watch/user/activity/statistics/day', async (request) => {
    // `as const` keeps "session" as a literal type; as a plain string it wouldn't fit
    // `RequiredHeaders`.
    const requiredHeaders = { keyId: true, clientId: true, tokens: 'session' } as const;
    const { records, period, timeConverter } = getDailyRecords(request, requiredHeaders, RecordType.activity);
    const dateType = readString(request.query, 'dateType');
    if (dateType !== '1' && dateType !== '2') throw invalidParameterFailure('dateType');
    // "1" passes true to the calculation and "2" passes false; other values have been rejected
    // above.
    return successResponse(calculateActivity(records, period, timeConverter, dateType === '1'));
  });

  const headersWithoutKeyId = { clientId: true, tokens: 'both' } as const;
  app.get('/quorvan/v4/watch/user/pai/statistics/day', async (request) => {
    const { records, period } = getDailyRecords(request, headersWithoutKeyId, RecordType.vitalityScore);
    return successResponse(calculateVitalityScores(records, period));
  });
  app.get('/quorvan/v4/watch/user/trainingload/statistics/day', async (request) => {
    // Training load has no records of its own here; it is derived from the workouts.
    const { records, period } = getDailyRecords(request, headersWithoutKeyId, RecordType.workout);
    return successResponse(calculateTrainingLoad(records, period));
  });
}
