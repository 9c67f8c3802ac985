/*
 * Takes in batches of watch records and returns them page by page for a range of time. A batch is
 * parsed completely and checked for access to its watches before it is stored, so one malformed
 * record rejects the whole upload. The data of a record stays a hexadecimal string throughout.
 */
import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger, readMac, readOptionalString, readString, requireArray } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import type { NewRecord } from '../store/records';

const MAX_PAGE_SIZE = 1000;
// Each record starts with its time (4 bytes).
const RECORD_PATTERN = /^(?:[0-9a-f]{2}){4,}$/i;

/**
 * Accepts whole bytes only, and at least four of them: "0a1b2c3d" passes, while 7 or 9 digits
 * fail. Letters may have either case and are returned as sent.
 */
export function readRecordData(source: unknown, name: string): string {
  const data = readString(source, name);
  if (!RECORD_PATTERN.test(data)) throw invalidParameterFailure(name);
  return data;
}

/**
 * Handles the part of an upload that belongs to one watch. The watch's id is copied into each
 * record, so the caller can join the parts into one flat list.
 */
function readRecords(watchRecords: unknown): NewRecord[] {
  const deviceId = readMac(watchRecords, 'deviceId');
  return requireArray((watchRecords as { stateList?: unknown }).stateList, 'stateList').map((state) => ({
    deviceId,
    functionId: readInteger(state, 'functionId'),
    identifier: readOptionalString(state, 'identifier'),
    data: readRecordData(state, 'data'),
  }));
}

/** Adds the endpoints for uploading and reading the records of watches. */
export function addRecordRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/device/function/batchReport', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const records = requireArray(request.body, 'body').flatMap(readRecords);
    // The set leaves one check per watch: 200 records from two watches need two checks.
    for (const mac of new Set(records.map(({ deviceId }) => deviceId))) cloud.checkWatchAccess(id, mac);
    cloud.records.addRecords(id, records);
    return successResponse();
  });

  app.get('/vm/v4/watch/user/function/:functionId/log', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const { query } = request;
    const timeConverter = cloud.getTimeConverter(account);
    const from = timeConverter.parse(readString(query, 'startTime'));
    // The end time names the last second to include. One second is added below, so an end of
    // 10:00:59 gives a range up to 10:01:00.
    const lastSecond = timeConverter.parse(readString(query, 'endTime'));
    // Has to be tested explicitly, because every comparison with NaN is false.
    if (Number.isNaN(from) || Number.isNaN(lastSecond)) throw invalidParameterFailure('startTime or endTime');

    const pageSize = readInteger(query, 'pageSize', 10);
    const pageNumber = readInteger(query, 'pageNum', 1);
    if (pageSize < 1 || pageSize > MAX_PAGE_SIZE || pageNumber < 1)
      throw invalidParameterFailure('pageSize or pageNum');

    const functionId = readInteger(request.params, 'functionId');
    const page = cloud.records.getRecordPage(
      account.id,
      { functionId, deviceId: readOptionalString(query, 'deviceId'), from, to: lastSecond + 1000 },
      pageSize,
      pageNumber,
    );
    return successResponse({
      list: page.map((record) => ({
        deviceId: record.deviceId,
        functionId: String(record.functionId),
        identifier: record.identifier,
        functionData: record.data,
      })),
    });
  });
}
