import { callCloud, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { AccountWatch } from '../../platform/DataCache';
import { WatchAppearanceType } from '../enumerations';
import type { ColorImage } from './connectTypes';

/** The owner of a watch: nobody, the user, or another user. */
export enum BindOwner {
  none = 0,
  self = 1,
  others = 2,
}

const OWNERS = [BindOwner.none, BindOwner.self, BindOwner.others];

const createCloudAccess = () => new VmWatchFetchAccess();

/** Removes entries without a MAC address or product ID, which the cloud may return. They can't be connected. */
const omitInvalidWatches = (watches: readonly AccountWatch[]) =>
  watches.filter((watch) => watch && typeof watch.mac === 'string' && watch.mac && watch.pid);

/** Requests about the watches of the account and their owners. They throw the errors of `callCloud`. */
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

  requestColorImages: async ({ userVO }: LoginInfo): Promise<ColorImage[]> =>
    (await callCloud(createCloudAccess()._onGetProductImage, {
      userId: userVO.userId,
      pid: WatchAppearanceType.square1,
    })) ?? [],
};
