import type { SportTypeOrderItem } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { SportListItem } from '../../device/sportCatalogue';
import { getUnconfirmedSportsKey } from '../../device/unconfirmedSports';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';

const orderOf = (sports: readonly SportListItem[]): SportTypeOrderItem[] =>
  sports.map(({ key, sectionIndex, itemIndex, selectStyle }) => ({
    sportType: key,
    sectionIndex,
    listIndex: itemIndex,
    selectStyle,
  }));

const saveInCloud = (signIn: UserSession, sports: readonly SportListItem[]) =>
  callCloudAs(signIn, new VmWatchFetchAccess()._onSetSportsListSequence, { sportTypes: orderOf(sports) });

async function saveOnWatch(mac: string, sports: readonly SportListItem[]): Promise<void> {
  const util = new WatchSportTypeUtil();
  const codes = sports.map(({ key }) => util._getSportBleType(key)).filter((code) => code !== undefined);
  await Iot.devicesManager.setCommonSportsType(mac, codes);
}

/** Gives the sports to the cloud and to the watch. Where one of them refuses, both get the former ones back. */
export async function saveCommonSports(
  mac: string,
  sports: readonly SportListItem[],
  before: readonly SportListItem[],
): Promise<void> {
  const signIn = getCurrentSession();
  await recordStore.save(getUnconfirmedSportsKey(mac), true).catch(() => {});
  const places = [
    (list: readonly SportListItem[]) => saveInCloud(signIn, list),
    (list: readonly SportListItem[]) => saveOnWatch(mac, list),
  ];
  const asked: typeof places = [];
  try {
    for (const save of places) {
      asked.push(save);
      await save(sports);
    }
  } catch (error) {
    // Only the answer may have been lost.
    await Promise.all(asked.map((save) => save(before))).then(
      () => settle(mac),
      () => {},
    );
    throw error;
  }
  await settle(mac);
}

/** Gives the watch what the cloud has, where a change may have reached only one of them. */
export async function settleCommonSports(mac: string, inCloud: readonly SportListItem[]): Promise<void> {
  const isInDoubt = await recordStore.load(getUnconfirmedSportsKey(mac)).then(
    () => true,
    () => false,
  );
  if (!isInDoubt) return;
  await saveOnWatch(mac, inCloud);
  await settle(mac);
}

const settle = (mac: string) => recordStore.remove(getUnconfirmedSportsKey(mac)).catch(() => {});
