/*
 * Manages which account owns which watch, and what is known about each device. A watch is
 * identified by its MAC address and has at most one owner as far as adding goes: the handlers look
 * the owner up before they change anything. Authentication comes first, because the ownership
 * checks compare with the account that it returns. Device details arrive on two endpoints and end
 * up in the same kind of document.
 */
import type { FastifyInstance } from 'fastify';
import { decryptPersonalValue } from '../ciphers/personalData';
import type { Cloud } from '../cloud';
import { checkAccountId, getHeader, HEADERS_WITH_CLIENT_ID, STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger, readMac, readOptionalString, readString, requireObject } from '../readInput';
import { RequestFailure, ResponseCode, successResponse } from '../responses';
import { getProduct } from './catalogue';

/**
 * The app receives these numbers as the whole `data` of the check, so changing one changes the
 * protocol.
 */
const OWNER_CODES = { nobody: 0, self: 1, another: 2 } as const;

/** Adds the endpoints for the watches of an account. */
export function addWatchRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/devices', async (request) => {
    const account = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    checkAccountId(account, request.query, 'placeId');
    return successResponse(cloud.watches.getWatches(account.id));
  });

  app.get('/vm/v4/watch/device-user/check', async (request) => {
    const account = cloud.authenticator.authenticate(request, { keyId: true, tokens: 'sessionTwice' });
    checkAccountId(account, request.query, 'userId');
    const ownerId = cloud.watches.findOwnerId(readMac(request.query, 'deviceId'));
    if (ownerId === undefined) return successResponse(OWNER_CODES.nobody);
    return successResponse(ownerId === account.id ? OWNER_CODES.self : OWNER_CODES.another);
  });

  app.post('/vm/v4/watch/user/device/add', async (request) => {
    // The phone's native modules know only the session token, and send it in both headers.
    const tokens =
      getHeader(request, 'x-vm-jwttoken') === getHeader(request, 'x-jwttoken') ? 'sessionTwice' : 'both';
    const { id } = cloud.authenticator.authenticate(request, { keyId: true, clientId: true, tokens });
    const mac = readMac(request.body, 'mac');
    const ownerId = cloud.watches.findOwnerId(mac);
    // The owner may add the same watch again, for example after pairing it anew. Only another
    // account's watch is refused.
    if (ownerId !== undefined && ownerId !== id)
      throw new RequestFailure(ResponseCode.watchHasOtherOwner, 'the watch belongs to another account');

    // `pid` and `type` are stored as the catalogue returns them, so the lookup has to succeed
    // before the watch is added.
    const { pid, type } = getProduct(readInteger(request.body, 'pid'));
    cloud.watches.addWatch(
      id,
      {
        mac,
        pid,
        type,
        color: readOptionalString(request.body, 'color'),
        nickName: readOptionalString(request.body, 'nickName'),
      },
      cloud.now(),
    );
    return successResponse();
  });

  app.delete('/vm/v4/watch/user/device/remove', async (request) => {
    const account = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    checkAccountId(account, request.query, 'placeId');
    const mac = readMac(request.query, 'deviceId');
    // A watch without an owner gives `undefined`, which also differs from the account's id.
    // Removing the same watch twice therefore fails the second time.
    if (cloud.watches.findOwnerId(mac) !== account.id) {
      throw new RequestFailure(ResponseCode.notPermitted, 'the watch does not belong to this account');
    }
    cloud.watches.removeWatch(account.id, mac, cloud.now());
    return successResponse();
  });

  // Stores the serial number and the firmware version, which the app has read from the watch.
  app.post('/vm/v4/watch/user/device/info', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, {
      keyId: true,
      clientId: true,
      tokens: 'session',
    });
    // This endpoint receives the address encrypted. The decrypted text is wrapped in an object
    // below, so that `readMac` can validate it like a field of a request.
    const deviceId = decryptPersonalValue(readString(request.body, 'deviceId'));
    cloud.checkWatchAccess(id, readMac({ deviceId }, 'deviceId'));
    // The body is saved as it arrived, so `deviceId` stays encrypted in the document.
    cloud.documents.saveDocument(id, 'device information', requireObject(request.body, 'body'));
    return successResponse();
  });
  app.post('/vm/v4/user/watch/dev/info', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    checkAccountId(account, request.query, 'userId');
    cloud.checkWatchAccess(account.id, readMac(request.query, 'deviceId'));
    // Here the details come in the query string, with a readable `deviceId`, but they go under the
    // same document name as above.
    cloud.documents.saveDocument(account.id, 'device information', requireObject(request.query, 'query'));
    return successResponse();
  });
}
