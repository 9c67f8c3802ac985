import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { standard } from '../gate';
import { list, macAddress, optionalText, text, wholeNumber } from '../input';
import type { NewRecord } from '../store/records';

const LARGEST_PAGE = 1000;
// Every record begins with its time, 4 bytes.
const RECORD = /^(?:[0-9a-f]{2}){4,}$/i;

export function recordText(source: unknown, name: string): string {
  const data = text(source, name);
  if (!RECORD.test(data)) throw wrongParameter(name);
  return data;
}

function recordsOf(group: unknown): NewRecord[] {
  const deviceId = macAddress(group, 'deviceId');
  return list((group as { stateList?: unknown }).stateList, 'stateList').map((state) => ({
    deviceId,
    functionId: wholeNumber(state, 'functionId'),
    identifier: optionalText(state, 'identifier'),
    data: recordText(state, 'data'),
  }));
}

/** The records of the watches, in and out. */
export function addRecords(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/device/function/batchReport', async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const records = list(request.body, 'body').flatMap(recordsOf);
    for (const mac of new Set(records.map(({ deviceId }) => deviceId))) cloud.checkWatch(id, mac);
    cloud.records.add(id, records);
    return success();
  });

  app.get('/vm/v4/watch/user/function/:functionId/log', async (request) => {
    const account = cloud.gate.account(request, standard);
    const { query } = request;
    const localTime = cloud.localTime(account);
    const from = localTime.instant(text(query, 'startTime'));
    const last = localTime.instant(text(query, 'endTime'));
    if (Number.isNaN(from) || Number.isNaN(last)) throw wrongParameter('startTime or endTime');

    const size = wholeNumber(query, 'pageSize', 10);
    const number = wholeNumber(query, 'pageNum', 1);
    if (size < 1 || size > LARGEST_PAGE || number < 1) throw wrongParameter('pageSize or pageNum');

    const functionId = wholeNumber(request.params, 'functionId');
    const page = cloud.records.page(
      account.id,
      { functionId, deviceId: optionalText(query, 'deviceId'), from, to: last + 1000 },
      size,
      number,
    );
    return success({
      list: page.map((stored) => ({
        deviceId: stored.deviceId,
        functionId: String(stored.functionId),
        identifier: stored.identifier,
        functionData: stored.data,
      })),
    });
  });
}
