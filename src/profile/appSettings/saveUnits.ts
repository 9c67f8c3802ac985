import { toastShort } from '../../app/widgets/toast';
import { callCloudAs } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { updateProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { Strings } from '../../i18n/lookup';
import { DataCache, type UnitProps } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';

/**
 * Changes units in the cloud, then on the watch, then on this phone, whose screens follow at once. Where the cloud
 * refuses, nothing changes. A watch that isn't there gets its units with the next connection.
 */
export async function saveUnits(loginInfo: LoginInfo | undefined, change: Partial<UnitProps>): Promise<void> {
  const signIn = getCurrentSession();
  const edited = {
    userId: loginInfo?.userVO.userId,
    unitLength: change.lengthUnitType,
    unitWeight: change.weightUnitType,
    unitTemp: change.tempUnitType,
    unitTime: change.hourTimeUnit,
  };
  try {
    await updateProfile(signIn, async () => {
      await callCloudAs(signIn, new VmWatchFetchAccess()._onHttpSaveUnit, edited);
      if (!signIn.hasEnded) keep(change);
    });
  } catch {
    if (!signIn.hasEnded) toastShort(Strings('health_connect_init_error'));
    return;
  }
  if (!signIn.hasEnded) tellWatch(change);
}

function tellWatch({ lengthUnitType, tempUnitType, hourTimeUnit }: Partial<UnitProps>): void {
  const { setLengthUnit, setTemperatureUnit, setTimeFormat } = Iot.devicesManager;
  if (lengthUnitType !== undefined) setLengthUnit('', String(lengthUnitType)).catch(() => {});
  if (tempUnitType !== undefined) setTemperatureUnit('', String(tempUnitType)).catch(() => {});
  if (hourTimeUnit !== undefined) setTimeFormat('', String(hourTimeUnit)).catch(() => {});
}

function keep({ lengthUnitType, weightUnitType, tempUnitType, hourTimeUnit }: Partial<UnitProps>): void {
  const cache = DataCache.getInstance();
  if (lengthUnitType !== undefined) cache.saveLengthUnit(lengthUnitType);
  if (weightUnitType !== undefined) cache.saveWeightUnit(weightUnitType);
  if (tempUnitType !== undefined) cache.saveTempUnit(tempUnitType);
  if (hourTimeUnit !== undefined) cache.saveHourTimeUnit(hourTimeUnit);
}
