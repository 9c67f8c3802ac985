/*
 * Serves what the app passes on to a watch: firmware offers, a log of finished updates, weather
 * and GPS assistance data. The handlers authenticate the request first, and those that name a
 * watch then check the account's access to it. What is offered depends on `cloud.supplies`,
 * settings that change while the cloud runs, so the same request can give a different answer
 * later.
 */
import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { FIRMWARE, getOfferedVersion } from '../firmware';
import { isDateString } from '../localTime';
import { getHeader, HEADERS_WITH_CLIENT_ID, STANDARD_HEADERS } from '../RequestAuthenticator';
import { readMac, readOptionalString, readString, requireArray, requireObject } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import { createWeather } from '../weather';
import { getFileUrl } from './serverUrls';

const ASSISTANCE_DATA_BYTES = 96 * 1024;

/** Creates GPS assistance data: four letters, the length of the rest, and placeholder data. */
function createAssistanceData(now: number): Buffer {
  // The fill text is the date, ten characters such as "2024-05-01", repeated through the whole
  // buffer, so the content changes daily. The first eight bytes are then overwritten by the
  // header.
  const file = Buffer.alloc(8 + ASSISTANCE_DATA_BYTES, new Date(now).toISOString().slice(0, 10));
  file.write('EPO1');
  // Counts only what follows the eight header bytes: 98,304 in a file of 98,312.
  file.writeUInt32LE(ASSISTANCE_DATA_BYTES, 4);
  return file;
}

/** Adds the endpoints for what the app sends to the watch: firmware, weather and GPS assistance data. */
export function addWatchServiceRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.post('/vm/v4/watch/device/ota', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    // One bad entry throws and fails the whole request, so the app never gets a partial list.
    const offers = requireArray(request.body, 'body').map((watch) => {
      cloud.checkWatchAccess(id, readMac(watch, 'deviceId'));
      const pid = readString(watch, 'pid');
      const firmware = FIRMWARE[pid];
      if (!firmware) throw invalidParameterFailure('pid');
      const newVersion = getOfferedVersion(
        firmware.version,
        readString(watch, 'swVersion'),
        cloud.supplies.firmware,
      );
      // A watch without an update still gets an entry, which keeps the offers in the order of the
      // request.
      if (!newVersion) return { newVersion: null };
      const { english, chinese } = firmware.releaseNotes;
      return {
        newVersion,
        description: `<en-US>${english}</en-US><zh-CN>${chinese}</zh-CN>`,
        url: getFileUrl(request, `firmware-${pid}-${newVersion}.bin`),
        fileSize: Math.ceil(firmware.size / 1024),
      };
    });
    return successResponse(offers);
  });

  app.post('/vm/v4/watch/ota/record', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    cloud.checkWatchAccess(id, readMac(request.body, 'deviceId'));
    cloud.reports.addReport(
      'firmware update',
      { account: id, ...requireObject(request.body, 'body') },
      cloud.now(),
    );
    return successResponse();
  });

  app.get('/vm/v4/watch/user/weather/watch', async (request) => {
    cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const [latitude, longitude] = [
      readString(request.query, 'latitude'),
      readString(request.query, 'longitude'),
    ].map(Number);
    const date = readString(request.query, 'dateTime');
    // `Number` turns text that is no number into NaN, which is refused here.
    if (!Number.isFinite(latitude) || !Number.isFinite(longitude) || !isDateString(date)) {
      throw invalidParameterFailure('position or dateTime');
    }
    const isChinese = readOptionalString(request.query, 'localization').toLowerCase().startsWith('zh');
    return successResponse(createWeather(latitude ?? 0, longitude ?? 0, date, isChinese));
  });

  app.get('/vm/v4/watch/user/device/epo/download', async (request, reply) => {
    cloud.sessions.verifyToken(getHeader(request, 'x-jwttoken'), 'session');
    const assistanceData = createAssistanceData(cloud.now());
    const isTruncated = cloud.supplies.assistanceData === 'cut off';
    // Half of the file is 49,156 bytes, while its header still announces 98,304. A reader can
    // notice the cut by comparing the two.
    return reply
      .type('application/octet-stream')
      .send(isTruncated ? assistanceData.subarray(0, assistanceData.length / 2) : assistanceData);
  });
}
