import type { SportTypeOrderItem } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { SportListItem } from '../../device/sportCatalogue';
import { getUnconfirmedSportsKey } from '../../device/unconfirmedSports';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';

const toSportOrder = (sports: readonly SportListItem[]): SportTypeOrderItem[] =>
  sports.map(({ key, sectionIndex, itemIndex, selectStyle }) => ({
    sportType: key,
    sectionIndex,
    listIndex: itemIndex,
    selectStyle,
  }));

const saveInCloud = (session: UserSession, sports: readonly SportListItem[]) =>
  callCloudAs(session, new VmWatchFetchAccess()._onSetSportsListSequence, {
    sportTypes: toSportOrder(sports),
  });

async function saveOnWatch(mac: string, sports: readonly SportListItem[]): Promise<void> {
  const sportTypeUtil = new WatchSportTypeUtil();
  const sportCodes = sports
    .map(({ key }) => sportTypeUtil._getSportBleType(key))
    .filter((code) => code !== undefined);
  await Iot.devicesManager.setCommonSportsType(mac, sportCodes);
}

/** Saves the sports in the cloud and on the watch. If one of them fails, the previous sports are restored in both. */
export async function saveCommonSports(
  mac: string,
  sports: readonly SportListItem[],
  previousSports: readonly SportListItem[],
): Promise<void> {
  const session = getCurrentSession();
  await recordStore.save(getUnconfirmedSportsKey(mac), true).catch(() => {});
  const saveFunctions = [
    (sportsToSave: readonly SportListItem[]) => saveInCloud(session, sportsToSave),
    (sportsToSave: readonly SportListItem[]) => saveOnWatch(mac, sportsToSave),
  ];
  const startedSaveFunctions: typeof saveFunctions = [];
  try {
    for (const save of saveFunctions) {
      startedSaveFunctions.push(save);
      await save(sports);
    }
  } catch (error) {
    // Also restore the previous sports where saving has failed. The new ones may be saved there if only the response
    // was lost.
    await Promise.all(startedSaveFunctions.map((save) => save(previousSports)))
      .then(() => markSportsConfirmed(mac))
      .catch(() => {});
    throw error;
  }
  await markSportsConfirmed(mac);
}

/** Sends the cloud's sports to the watch if the last change may have reached only one of them. */
export async function syncCommonSports(mac: string, cloudSports: readonly SportListItem[]): Promise<void> {
  const isUnconfirmed = await recordStore.load(getUnconfirmedSportsKey(mac)).then(
    () => true,
    () => false,
  );
  if (!isUnconfirmed) return;
  await saveOnWatch(mac, cloudSports);
  await markSportsConfirmed(mac);
}

const markSportsConfirmed = (mac: string) => recordStore.remove(getUnconfirmedSportsKey(mac)).catch(() => {});
