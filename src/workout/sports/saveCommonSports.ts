import { uploadCommonSports } from '../../cloud/commonSportsRequests';
import type { SportListItem } from '../../device/sportCatalogue';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Iot } from '../../platform/native/Iot';

/** Saves the sports in the cloud and on the watch. If this fails, the user can save them again. */
export async function saveCommonSports(mac: string, sports: readonly SportListItem[]): Promise<void> {
  const sportTypes = sports.map(({ key, sectionIndex, itemIndex, selectStyle }) => ({
    sportType: key,
    sectionIndex,
    listIndex: itemIndex,
    selectStyle,
  }));
  await uploadCommonSports(sportTypes);
  const sportTypeUtil = new WatchSportTypeUtil();
  const sportCodes = sports
    .map(({ key }) => sportTypeUtil._getSportBleType(key))
    .filter((code) => code !== undefined);
  await Iot.devicesManager.setCommonSportsType(mac, sportCodes);
}
