import { callCloud, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { AccountWatch } from '../../platform/DataCache';
import { WatchAppearanceType } from '../enumerations';
import type { ColourPicture } from './connectTypes';

/** Whose a watch is. */
export enum BindOwner {
  none = 0,
  self = 1,
  others = 2,
}

const owners = [BindOwner.none, BindOwner.self, BindOwner.others];

const cloud = () => new VmWatchFetchAccess();

/** The cloud may list an entry that names no watch, which nobody could connect. */
export const namedWatches = (watches: readonly AccountWatch[]) =>
  watches.filter((watch) => watch && typeof watch.mac === 'string' && watch.mac && watch.pid);

/** What the cloud knows of watches and their owners. Each fails as the request does. */
export const watchAccount = {
  watches: ({ userVO }: LoginInfo): Promise<AccountWatch[]> =>
    callCloud(
      cloud()._onGetDeviceListUrl,
      { placeId: userVO.placeId },
      (watches: AccountWatch[] | undefined) => namedWatches(watches ?? []),
    ),

  ownerOf: (mac: string, { userVO }: LoginInfo): Promise<BindOwner> =>
    callCloud(cloud()._isDeviceBound, { userId: String(userVO.userId), mac }, (owner) =>
      requireValue(owners.find((known) => String(known) === String(owner))),
    ),

  remove: (mac: string, { userVO }: LoginInfo) =>
    callCloud(cloud()._onWatchDeleteDeviceUrl, { placeId: userVO.placeId, mac }),

  /** Only one phone at a time is signed in to an account. */
  isSignedInHere: ({ userVO }: LoginInfo): Promise<boolean> => {
    const wish = { userId: String(userVO.userId), pid: Number(WatchAppearanceType.square1) };
    return callCloud(cloud()._onCheckClientIdUrl, wish, requireValue);
  },

  colourPictures: async ({ userVO }: LoginInfo): Promise<ColourPicture[]> =>
    (await callCloud(cloud()._onGetProductImage, {
      userId: userVO.userId,
      pid: WatchAppearanceType.square1,
    })) ?? [],
};
