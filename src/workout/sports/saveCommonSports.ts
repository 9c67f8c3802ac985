import type { SportTypeOrderItem } from '../../cloud/access/VmMotionMonitoringAccess';
import { ask } from '../../cloud/ask';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { SportListItem } from '../../device/sportCatalogue';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Iot } from '../../platform/native/Iot';

const orderOf = (sports: readonly SportListItem[]): SportTypeOrderItem[] =>
  sports.map(({ key, sectionIndex, itemIndex, selectStyle }) => ({
    sportType: key,
    sectionIndex,
    listIndex: itemIndex,
    selectStyle,
  }));

const saveInCloud = (sports: readonly SportListItem[]) =>
  ask(new VmWatchFetchAccess()._onSetSportsListSequence, { sportTypes: orderOf(sports) });

/** Gives the sports to the cloud and to the watch. Where one of them refuses, neither keeps them. */
export async function saveCommonSports(
  mac: string,
  sports: readonly SportListItem[],
  before: readonly SportListItem[],
): Promise<void> {
  const util = new WatchSportTypeUtil();
  const codes = sports.map(({ key }) => util._getSportBleType(key)).filter((code) => code !== undefined);
  await saveInCloud(sports);
  try {
    await Iot.devicesManager.setCommonSportsType(mac, codes);
  } catch (error) {
    await saveInCloud(before).catch(() => {});
    throw error;
  }
}
