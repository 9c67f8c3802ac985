import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';

/** Stands there as long as the phone has a code of which the cloud may know nothing. */
const WAITING = 'stravaCodeWaiting';

export async function sendStravaCode(signIn: UserSession, stravaCode: string): Promise<void> {
  await callCloudAs(signIn, new VmWatchFetchAccess()._onSaveStravaCode, { stravaCode });
}

/** Links the account. An app that is closed meanwhile goes on with its user's next start. */
export async function linkStrava(signIn: UserSession, stravaCode: string): Promise<void> {
  DataCache.getInstance().claimStrava();
  await recordStore.save(WAITING, true).catch(() => {});
  try {
    await sendStravaCode(signIn, stravaCode);
  } finally {
    await recordStore.remove(WAITING);
  }
}

export async function sendWaitingStravaCode(): Promise<void> {
  const signIn = getCurrentSession();
  const isWaiting = await recordStore.load(WAITING).catch(() => false);
  if (!isWaiting || !DataCache.getInstance().ownsStravaConnection) return;
  const stravaCode = await Iot.appManager.getStravaCode();
  if (stravaCode) await sendStravaCode(signIn, stravaCode);
  await recordStore.remove(WAITING);
}
