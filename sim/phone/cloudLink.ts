import type { DeviceBindParams } from '../../src/platform/native/watchConnection';
import type { WatchModel } from '../watch/models';

/** What the phone's native layer itself says to the cloud. */
export interface CloudLink {
  /** Gives the watch to the account. */
  bindWatch(model: WatchModel, params: DeviceBindParams): Promise<void>;
}

const ACCEPTED = 2000;

export class CloudError extends Error {}

async function send(address: string, headers: Record<string, string>, body: object): Promise<void> {
  const reply = await fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
  });
  const { code, message } = (await reply.json()) as { code: number; message: string };
  if (code !== ACCEPTED) throw new CloudError(message);
}

export function createCloudLink(newRequestId: () => string): CloudLink {
  return {
    bindWatch: ({ mac, name }, params) =>
      send(
        `${params.baseUrl}/vm/v4/watch/user/device/add`,
        {
          'X-VM-RequestId': newRequestId(),
          'X-VM-KeyId': params.vmKeyId,
          'X-VM-ClientId': params.clientId,
          'X-jwtToken': params.jwtToken,
          'X-VM-jwtToken': params.vmtoken,
        },
        { mac, pid: Number(params.pid), type: params.type, color: params.color, nickName: name },
      ),
  };
}
