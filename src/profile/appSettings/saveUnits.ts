import { toastShort } from '../../app/widgets/toast';
import { ask } from '../../cloud/ask';
import type { LoginInfo } from '../../cloud/loginInfo';
import { currentSignIn } from '../../cloud/SignIn';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { Strings } from '../../i18n/lookup';
import { DataCache, type UnitProps } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';

/**
 * Changes units in the cloud, then on the watch, then on this phone, whose screens follow at once. Where the cloud
 * refuses, nothing changes. A watch that isn't there gets its units with the next connection.
 */
export async function saveUnits(loginInfo: LoginInfo | undefined, change: Partial<UnitProps>): Promise<void> {
  const { lengthUnitType, weightUnitType, tempUnitType, hourTimeUnit } = {
    ...DataCache.getInstance().unitProps,
    ...change,
  };
  const signIn = currentSignIn();
  try {
    await ask(new VmWatchFetchAccess()._onHttpSaveUnit, {
      userId: loginInfo?.userVO.userId,
      unitLength: lengthUnitType,
      unitWeight: weightUnitType,
      unitTemp: tempUnitType,
      unitTime: hourTimeUnit,
    });
  } catch {
    if (!signIn.isOver) toastShort(Strings('health_connect_init_error'));
    return;
  }
  if (signIn.isOver) return;
  tellWatch(change);
  keep(change);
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
