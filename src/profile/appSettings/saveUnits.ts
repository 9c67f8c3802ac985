import { toastShort } from '../../app/widgets/toast';
import { callCloudAs } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { Strings } from '../../i18n/lookup';
import { DataCache, type UnitProps } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { sendSavedGoals } from '../tab/sendToWatch';

/**
 * Saves changed units in the cloud, then on this phone, where open screens update at once, and then on the watch. If
 * the cloud rejects them, nothing changes. A watch that isn't connected gets the units with its next connection.
 */
export async function saveUnits(
  loginInfo: LoginInfo | undefined,
  changedUnits: Partial<UnitProps>,
): Promise<void> {
  const session = getCurrentSession();
  const params = {
    userId: loginInfo?.userVO.userId,
    unitLength: changedUnits.lengthUnitType,
    unitWeight: changedUnits.weightUnitType,
    unitTemp: changedUnits.tempUnitType,
    unitTime: changedUnits.hourTimeUnit,
  };
  try {
    await session.taskQueue.run('profile', async () => {
      await callCloudAs(session, new VmWatchFetchAccess()._onHttpSaveUnit, params);
      if (!session.hasEnded) saveUnitsOnPhone(changedUnits);
    });
  } catch {
    if (!session.hasEnded) toastShort(Strings('health_connect_init_error'));
    return;
  }
  if (session.hasEnded) return;
  sendUnitsToWatch(changedUnits);
  // The watch gets the distance goal in the user's unit.
  if (changedUnits.lengthUnitType !== undefined) void sendSavedGoals();
}

/** Sends units to the connected watch. Units that are left out stay unchanged. */
function sendUnitsToWatch({ lengthUnitType, tempUnitType, hourTimeUnit }: Partial<UnitProps>): void {
  const { setLengthUnit, setTemperatureUnit, setTimeFormat } = Iot.devicesManager;
  if (lengthUnitType !== undefined) setLengthUnit('', String(lengthUnitType)).catch(() => {});
  if (tempUnitType !== undefined) setTemperatureUnit('', String(tempUnitType)).catch(() => {});
  if (hourTimeUnit !== undefined) setTimeFormat('', String(hourTimeUnit)).catch(() => {});
}

function saveUnitsOnPhone({
  lengthUnitType,
  weightUnitType,
  tempUnitType,
  hourTimeUnit,
}: Partial<UnitProps>): void {
  const cache = DataCache.getInstance();
  if (lengthUnitType !== undefined) cache.saveLengthUnit(lengthUnitType);
  if (weightUnitType !== undefined) cache.saveWeightUnit(weightUnitType);
  if (tempUnitType !== undefined) cache.saveTempUnit(tempUnitType);
  if (hourTimeUnit !== undefined) cache.saveHourTimeUnit(hourTimeUnit);
}
