import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';

/** Storage key of a flag that is set while the phone has a Strava code that the cloud may not have received. */
const PENDING_CODE_KEY = 'stravaCodeWaiting';

export async function sendStravaCode(session: UserSession, stravaCode: string): Promise<void> {
  await callCloudAs(session, new VmWatchFetchAccess()._onSaveStravaCode, { stravaCode });
}

/**
 * Sends the code to the cloud. If the app is closed before the cloud responds, `sendPendingStravaCode` sends it again
 * at the next start.
 */
export async function connectStrava(session: UserSession, stravaCode: string): Promise<void> {
  DataCache.getInstance().assignStravaConnection();
  await recordStore.save(PENDING_CODE_KEY, true).catch(() => {});
  try {
    await sendStravaCode(session, stravaCode);
  } finally {
    await recordStore.remove(PENDING_CODE_KEY);
  }
}

export async function sendPendingStravaCode(): Promise<void> {
  const session = getCurrentSession();
  const isPending = await recordStore.load(PENDING_CODE_KEY).catch(() => false);
  if (!isPending || !DataCache.getInstance().ownsStravaConnection) return;
  const stravaCode = await Iot.appManager.getStravaCode();
  if (stravaCode) await sendStravaCode(session, stravaCode);
  await recordStore.remove(PENDING_CODE_KEY);
}
