import type { FastifyInstance } from 'fastify';
import { decryptPersonalValue } from '../ciphers/personalData';
import type { Cloud } from '../cloud';
import { Code, Refusal, success } from '../envelope';
import { checkOwnId, header, standard, withClient } from '../gate';
import { macAddress, optionalText, record, text, wholeNumber } from '../input';
import { productWith } from './catalogue';

const OWNER = { nobody: 0, self: 1, another: 2 } as const;

/** The watches of an account. */
export function addWatches(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/devices', async (request) => {
    const account = cloud.gate.account(request, withClient);
    checkOwnId(account, request.query, 'placeId');
    return success(cloud.watches.of(account.id));
  });

  app.get('/vm/v4/watch/device-user/check', async (request) => {
    const account = cloud.gate.account(request, { keyId: true, tokens: 'sessionTwice' });
    checkOwnId(account, request.query, 'userId');
    const owner = cloud.watches.owner(macAddress(request.query, 'deviceId'));
    if (owner === undefined) return success(OWNER.nobody);
    return success(owner === account.id ? OWNER.self : OWNER.another);
  });

  app.post('/vm/v4/watch/user/device/add', async (request) => {
    // The phone's native layer knows only the session's token.
    const tokens =
      header(request, 'x-vm-jwttoken') === header(request, 'x-jwttoken') ? 'sessionTwice' : 'both';
    const { id } = cloud.gate.account(request, { keyId: true, clientId: true, tokens });
    const mac = macAddress(request.body, 'mac');
    const owner = cloud.watches.owner(mac);
    if (owner !== undefined && owner !== id) throw new Refusal(Code.watchOfAnother, 'another account has it');

    const { pid, type } = productWith(wholeNumber(request.body, 'pid'));
    cloud.watches.bind(
      id,
      {
        mac,
        pid,
        type,
        color: optionalText(request.body, 'color'),
        nickName: optionalText(request.body, 'nickName'),
      },
      cloud.now(),
    );
    return success();
  });

  app.delete('/vm/v4/watch/user/device/remove', async (request) => {
    const account = cloud.gate.account(request, withClient);
    checkOwnId(account, request.query, 'placeId');
    const mac = macAddress(request.query, 'deviceId');
    if (cloud.watches.owner(mac) !== account.id) {
      throw new Refusal(Code.notPermitted, 'not a watch of this account');
    }
    cloud.watches.unbind(account.id, mac, cloud.now());
    return success();
  });

  // Serial number and firmware version, as the app reads them from the watch.
  app.post('/vm/v4/watch/user/device/info', async (request) => {
    const { id } = cloud.gate.account(request, { keyId: true, clientId: true, tokens: 'session' });
    const deviceId = decryptPersonalValue(text(request.body, 'deviceId'));
    cloud.checkWatch(id, macAddress({ deviceId }, 'deviceId'));
    cloud.documents.write(id, 'device information', record(request.body, 'body'));
    return success();
  });
  app.post('/vm/v4/user/watch/dev/info', async (request) => {
    const account = cloud.gate.account(request, standard);
    checkOwnId(account, request.query, 'userId');
    cloud.checkWatch(account.id, macAddress(request.query, 'deviceId'));
    cloud.documents.write(account.id, 'device information', record(request.query, 'query'));
    return success();
  });
}
