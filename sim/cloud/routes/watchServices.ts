import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { FIRMWARE, offeredVersion } from '../firmware';
import { header, standard, withClient } from '../gate';
import { list, macAddress, optionalText, record, text } from '../input';
import { isDate } from '../localTime';
import { weatherAt } from '../weather';
import { fileAddress } from './addresses';

const ASSISTANCE_LENGTH = 96 * 1024;

/** Where the satellites will be: four letters, the length of what follows, and that. */
function assistanceData(now: number): Buffer {
  const file = Buffer.alloc(8 + ASSISTANCE_LENGTH, new Date(now).toISOString().slice(0, 10));
  file.write('EPO1');
  file.writeUInt32LE(ASSISTANCE_LENGTH, 4);
  return file;
}

/** What the app fetches for the watch: firmware, weather, GPS assistance data. */
export function addWatchServices(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/device/ota', async (request) => {
    const { id } = cloud.gate.account(request, withClient);
    const offers = list(request.body, 'body').map((watch) => {
      cloud.checkWatch(id, macAddress(watch, 'deviceId'));
      const pid = text(watch, 'pid');
      const firmware = FIRMWARE[pid];
      if (!firmware) throw wrongParameter('pid');
      const newVersion = offeredVersion(firmware.version, text(watch, 'swVersion'), cloud.supplies.firmware);
      if (!newVersion) return { newVersion: null };
      const { english, chinese } = firmware.notes;
      return {
        newVersion,
        description: `<en-US>${english}</en-US><zh-CN>${chinese}</zh-CN>`,
        url: fileAddress(request, `firmware-${pid}-${newVersion}.bin`),
        fileSize: Math.ceil(firmware.size / 1024),
      };
    });
    return success(offers);
  });

  app.post('/vm/v4/watch/ota/record', async (request) => {
    const { id } = cloud.gate.account(request, standard);
    cloud.checkWatch(id, macAddress(request.body, 'deviceId'));
    cloud.reports.add('firmware update', { account: id, ...record(request.body, 'body') }, cloud.now());
    return success();
  });

  app.get('/vm/v4/watch/user/weather/watch', async (request) => {
    cloud.gate.account(request, standard);
    const [latitude, longitude] = [text(request.query, 'latitude'), text(request.query, 'longitude')].map(
      Number,
    );
    const date = text(request.query, 'dateTime');
    if (!Number.isFinite(latitude) || !Number.isFinite(longitude) || !isDate(date)) {
      throw wrongParameter('position or dateTime');
    }
    const isChinese = optionalText(request.query, 'localization').toLowerCase().startsWith('zh');
    return success(weatherAt(latitude ?? 0, longitude ?? 0, date, isChinese));
  });

  app.get('/vm/v4/watch/user/device/epo/download', async (request, reply) => {
    cloud.sessions.accountOf(header(request, 'x-jwttoken'), 'session');
    const data = assistanceData(cloud.now());
    const isCutOff = cloud.supplies.assistanceData === 'cut off';
    return reply.type('application/octet-stream').send(isCutOff ? data.subarray(0, data.length / 2) : data);
  });
}
