import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { BACKGROUND } from '../../platform/storageKeys';

/**
 * Returns whether the app may keep running in the background, or undefined if this can't be checked. Saves the result.
 */
export async function checkBatteryExemption(): Promise<boolean | undefined> {
  const isExempt = await Iot.appManager.checkIsIgnoringBatteryOptimizations().catch(() => undefined);
  if (isExempt !== undefined) saveBatteryExemption(isExempt);
  return isExempt;
}

export function saveBatteryExemption(isExempt: boolean): void {
  StorageUtils.getInstance()
    ._sava3(BACKGROUND, isExempt, null)
    .catch(() => {});
}
