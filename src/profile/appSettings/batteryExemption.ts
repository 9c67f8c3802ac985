import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { BACKGROUND } from '../../platform/storageKeys';

/** Whether the phone lets the app run on in the background, as far as it tells. */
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
