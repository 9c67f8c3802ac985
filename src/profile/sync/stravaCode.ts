import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';

/** Stands there as long as the phone has a code of which the cloud may know nothing. */
const PENDING_KEY = 'stravaCodeWaiting';

export async function sendStravaCode(session: UserSession, stravaCode: string): Promise<void> {
  await callCloudAs(session, new VmWatchFetchAccess()._onSaveStravaCode, { stravaCode });
}

/** Links the account. An app that is closed meanwhile goes on with its user's next start. */
export async function connectStrava(session: UserSession, stravaCode: string): Promise<void> {
  DataCache.getInstance().assignStravaConnection();
  await recordStore.save(PENDING_KEY, true).catch(() => {});
  try {
    await sendStravaCode(session, stravaCode);
  } finally {
    await recordStore.remove(PENDING_KEY);
  }
}

export async function sendPendingStravaCode(): Promise<void> {
  const session = getCurrentSession();
  const isPending = await recordStore.load(PENDING_KEY).catch(() => false);
  if (!isPending || !DataCache.getInstance().ownsStravaConnection) return;
  const stravaCode = await Iot.appManager.getStravaCode();
  if (stravaCode) await sendStravaCode(session, stravaCode);
  await recordStore.remove(PENDING_KEY);
}
