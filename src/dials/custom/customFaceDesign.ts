import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { createDefaultCustomDial } from '../../platform/cache/CachedRecords';
import { type CustomDialItem, DataCache } from '../../platform/DataCache';

/** Identifies a custom watch face. Each user can have one per watch model. */
export interface FaceOwner {
  readonly userId: string;
  readonly pid: string;
}

const getOwnerKey = ({ userId, pid }: FaceOwner) =>
  `${userId} ${isSecondWatchModel(pid) ? 'second' : 'first'}`;

/** Returns the stored design of the custom watch face, which may be a draft. */
export function getStoredDesign(owner: FaceOwner): CustomDialItem {
  return DataCache.getInstance().customFaceDrafts[getOwnerKey(owner)] ?? createDefaultCustomDial();
}

export function saveStoredDesign(owner: FaceOwner, design: CustomDialItem): void {
  const cache = DataCache.getInstance();
  cache.saveCustomFaceDrafts({ ...cache.customFaceDrafts, [getOwnerKey(owner)]: design });
}

/** Whether two designs are equal in everything that the user can change. */
export function isSameDesign(first: CustomDialItem, second: CustomDialItem): boolean {
  const toComparableJson = ({ icons, colorItem, ...design }: CustomDialItem) =>
    JSON.stringify([
      icons.length,
      icons[0]?.uri,
      colorItem.color,
      colorItem.index,
      design.defaultSelectIndex,
      design.textPositionIndex,
      design.fontSizeIndex,
    ]);
  return toComparableJson(first) === toComparableJson(second);
}
