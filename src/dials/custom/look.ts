import { type CustomDialItem, DataCache } from '../../platform/DataCache';
import { isSecondModel } from '../faces/faceRecords';

/** How the picture face of a model looks, also while it is only a draft. */
export function storedLook(pid: string | number): CustomDialItem {
  const { customDialConfig, customDialConfigSecond } = DataCache.getInstance();
  return isSecondModel(pid) ? customDialConfigSecond : customDialConfig;
}

export function saveLook(pid: string | number, look: CustomDialItem): void {
  const cache = DataCache.getInstance();
  if (isSecondModel(pid)) cache.saveCustomDialSecond(look);
  else cache.saveCustomDial(look);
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
