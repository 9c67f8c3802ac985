import { plainDial } from '../../platform/cache/defaults';
import { type CustomDialItem, DataCache } from '../../platform/DataCache';
import { isSecondModel } from '../faces/faceRecords';

/** Whose picture face it is: a user has one for each model. */
export interface FaceOwner {
  readonly userId: string;
  readonly pid: string;
}

export const ownerKey = ({ userId, pid }: FaceOwner) =>
  `${userId} ${isSecondModel(pid) ? 'second' : 'first'}`;

/** How the picture face looks, also while it is only a draft. */
export function storedLook(owner: FaceOwner): CustomDialItem {
  const { faceDrafts, owners, customDialConfig, customDialConfigSecond } = DataCache.getInstance();
  const unnamed = isSecondModel(owner.pid) ? customDialConfigSecond : customDialConfig;
  const isFromBefore = [owners.unnamed, ...owners.heirs].includes(owner.userId);
  return faceDrafts[ownerKey(owner)] ?? (isFromBefore ? unnamed : plainDial());
}

export function saveLook(owner: FaceOwner, look: CustomDialItem): void {
  const cache = DataCache.getInstance();
  cache.saveFaceDrafts({ ...cache.faceDrafts, [ownerKey(owner)]: look });
}

/** Whether two looks differ in nothing that the user can choose. */
export function isSameLook(one: CustomDialItem, other: CustomDialItem): boolean {
  const choices = ({ icons, colorItem, ...look }: CustomDialItem) =>
    JSON.stringify([
      icons.length,
      icons[0]?.uri,
      colorItem.color,
      colorItem.index,
      look.defaultSelectIndex,
      look.textPositionIndex,
      look.fontSizeIndex,
    ]);
  return choices(one) === choices(other);
}
