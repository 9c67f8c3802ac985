import { X_VM_TOKEN_ID } from '../../cloud/cloudKeys';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCloudBaseUrl } from '../../platform/cloudUrls';
import { DataCache } from '../../platform/DataCache';
import type { DeviceBindParams, ReconnectParams } from '../../platform/native/watchConnection';
import type { WatchIdentity } from './connectTypes';

/** Creates the parameters that the native modules need to connect one of the user's watches. */
export function createReconnectParams({ pid, color }: WatchIdentity, { userVO }: LoginInfo): ReconnectParams {
  const { autoLoginCache, loginHost } = DataCache.getInstance();
  return {
    jwtToken: autoLoginCache.jwtToken,
    // The native modules expect the same token in both fields.
    vmtoken: autoLoginCache.jwtToken,
    vmKeyId: X_VM_TOKEN_ID,
    pid: String(pid),
    userId: String(userVO.userId),
    color,
    baseUrl: getCloudBaseUrl(loginHost),
  };
}

/** Creates the parameters that the native modules need to add a watch to the account. */
export function createBindParams(
  watch: WatchIdentity,
  loginInfo: LoginInfo,
  { type, isBound }: Pick<DeviceBindParams, 'type' | 'isBound'>,
): DeviceBindParams {
  return {
    ...createReconnectParams(watch, loginInfo),
    type,
    clientId: DataCache.getInstance().autoLoginCache.clientId,
    placeId: String(loginInfo.userVO.placeId),
    isBound,
  };
}
