import type { WatchRecord } from '../../cloud/access/VmDeviceAcess';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { WatchAppearanceType } from '../enumerations';
import type { ColourPicture } from './connectTypes';

/** Whose a watch is. */
export enum BindOwner {
  none = 0,
  self = 1,
  others = 2,
}

const tokens = () => {
  const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
  return { jwtToken, vmtoken };
};

/** What the cloud knows of watches and their owners. Each fails as the request does. */
export const watchAccount = {
  watches: ({ userVO }: LoginInfo) =>
    new Promise<WatchRecord[]>((resolve, reject) => {
      const { clientId } = DataCache.getInstance().autoLoginCache;
      new VmWatchFetchAccess()._onGetDeviceListUrl(
        { ...tokens(), clientId, placeId: userVO.placeId },
        ({ data }) => resolve(data ?? []),
        reject,
      );
    }),

  ownerOf: (mac: string, { userVO }: LoginInfo) =>
    new Promise<BindOwner>((resolve, reject) => {
      new VmWatchFetchAccess()._isDeviceBound(
        { ...tokens(), userId: String(userVO.userId), mac },
        ({ data }) => resolve(data),
        reject,
      );
    }),

  remove: (mac: string, { userVO }: LoginInfo) =>
    new Promise<unknown>((resolve, reject) => {
      const { clientId } = DataCache.getInstance().autoLoginCache;
      const request = { ...tokens(), clientId, placeId: userVO.placeId, mac };
      new VmWatchFetchAccess()._onWatchDeleteDeviceUrl(request, resolve, reject);
    }),

  colourPictures: ({ userVO }: LoginInfo) =>
    new Promise<ColourPicture[]>((resolve, reject) => {
      new VmWatchFetchAccess()._onGetProductImage(
        { ...tokens(), userId: userVO.userId, pid: WatchAppearanceType.square1 },
        ({ data }) => resolve(data ?? []),
        reject,
      );
    }),
};
