import { callCloud, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { AccountWatch } from '../../platform/DataCache';
import { WatchAppearanceType } from '../enumerations';
import type { ColorImage } from './connectTypes';

/** Whose a watch is. */
export enum BindOwner {
  none = 0,
  self = 1,
  others = 2,
}

const OWNERS = [BindOwner.none, BindOwner.self, BindOwner.others];

const createCloudAccess = () => new VmWatchFetchAccess();

/** The cloud may list an entry that names no watch, which nobody could connect. */
export const omitInvalidWatches = (watches: readonly AccountWatch[]) =>
  watches.filter((watch) => watch && typeof watch.mac === 'string' && watch.mac && watch.pid);

/** What the cloud knows of watches and their owners. Each fails as the request does. */
export const watchOwnership = {
  requestWatches: ({ userVO }: LoginInfo): Promise<AccountWatch[]> =>
    callCloud(
      createCloudAccess()._onGetDeviceListUrl,
      { placeId: userVO.placeId },
      (watches: AccountWatch[] | undefined) => omitInvalidWatches(watches ?? []),
    ),

  requestOwner: (mac: string, { userVO }: LoginInfo): Promise<BindOwner> =>
    callCloud(createCloudAccess()._isDeviceBound, { userId: String(userVO.userId), mac }, (owner) =>
      requireValue(OWNERS.find((value) => String(value) === String(owner))),
    ),

  removeFromAccount: (mac: string, { userVO }: LoginInfo) =>
    callCloud(createCloudAccess()._onWatchDeleteDeviceUrl, { placeId: userVO.placeId, mac }),

  /** Only one phone at a time is signed in to an account. */
  isSignedInHere: ({ userVO }: LoginInfo): Promise<boolean> => {
    const params = { userId: String(userVO.userId), pid: Number(WatchAppearanceType.square1) };
    return callCloud(createCloudAccess()._onCheckClientIdUrl, params, requireValue);
  },

  requestColorImages: async ({ userVO }: LoginInfo): Promise<ColorImage[]> =>
    (await callCloud(createCloudAccess()._onGetProductImage, {
      userId: userVO.userId,
      pid: WatchAppearanceType.square1,
    })) ?? [],
};
