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
