import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { systemClock } from '../../platform/clock';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { systemServices } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { _transformFemaleData, type Cycle, createCycleConfig } from './cycleConfig';

const taskQueue = new TaskQueue();
/** Delay before a failed upload is repeated. If the network returns earlier, it is repeated at once. */
const RETRY_DELAY_MS = 60_000;

/** Writes to the log. Don't pass dates or lengths of a cycle, because they are private. */
export const logCycle = (message: string) => ConsoleLog._onConsoleLog('FemaleHealthScreen', message);

interface CycleUpload {
  cycle: Cycle;
  isUploaded: boolean;
}

/** The latest upload of each session. */
const latestUploads = new WeakMap<UserSession, CycleUpload>();

function getPendingUpload(session: UserSession): CycleUpload | undefined {
  const upload = latestUploads.get(session);
  return upload?.isUploaded ? undefined : upload;
}

/** Uploads the cycle. Retries until it succeeds or the user logs out. A newer cycle replaces an older one. */
export function uploadCycle(cycle: Cycle, session: UserSession): Promise<void> {
  latestUploads.set(session, { cycle, isUploaded: false });
  return session.taskQueue.run('cycle', async () => {
    for (let upload = getPendingUpload(session); upload; upload = getPendingUpload(session)) {
      upload.isUploaded = await tryUploadCycle(session, upload.cycle);
      if (session.hasEnded) return;
      if (!upload.isUploaded) await waitForRetry();
    }
  });
}

async function tryUploadCycle(session: UserSession, cycle: Cycle): Promise<boolean> {
  const { startTime, endTime, femalePeriod, femaleCycle } = _transformFemaleData(cycle);
  const record = {
    femaleRecentTime: startTime,
    femaleEndTime: endTime,
    femalePeriod: String(femalePeriod),
    femaleCycle: String(femaleCycle),
  };
  try {
    await callCloudAs(session, new VmWatchFetchAccess()._onUpdateWomenHealthData, record);
    logCycle('the cycle was uploaded');
    return true;
  } catch (error) {
    logCycle(`the cycle was not uploaded: ${error}`);
    return false;
  }
}

function waitForRetry(): Promise<void> {
  return new Promise((resolve) => {
    const endWait = () => {
      systemClock.clearTimeout(timer);
      networkSubscription.remove();
      resolve();
    };
    const timer = systemClock.setTimeout(endWait, RETRY_DELAY_MS);
    const networkSubscription = systemServices.onBackOnline(endWait);
  });
}

/**
 * Returns the cycle from the user's account. Returns undefined while a change is still being uploaded, because the
 * phone already shows the new data.
 */
export async function requestCycle() {
  const session = getCurrentSession();
  if (getPendingUpload(session)) return undefined;
  const latestUpload = latestUploads.get(session);
  const record = await callCloudAs(session, new VmWatchFetchAccess()._onGetWomenHealthData, {});
  return latestUploads.get(session) === latestUpload ? record : undefined;
}

/** Replaces the phone's scheduled reminders. Schedules none while reminders or the prediction are off. */
export function schedulePhoneReminders(cycle: Cycle, session: UserSession): Promise<void> {
  const { isPhoneNotifyOpen, ...reminderDays } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
  const { appManager } = Iot;
  const reminderConfig: FemaleCycleConfig = {
    ...createCycleConfig(cycle),
    notifySwitch: isPhoneNotifyOpen,
    cycleStartSwitch: isPhoneNotifyOpen,
    cycleStartNotifyBefore: reminderDays.daysBeforeCycle,
    ovulationStartSwitch: isPhoneNotifyOpen,
    ovulationStartNotifyBefore: reminderDays.daysBeforeOvulation,
    fertileStartSwitch: isPhoneNotifyOpen,
    fertileStartNotifyBefore: reminderDays.daysBeforeFertile,
  };
  const replaceReminders = async () => {
    if (session.hasEnded) return;
    await appManager.cancelFemaleHealthNotificationTask();
    if (isPhoneNotifyOpen && reminderConfig.isPredictionOpen && !session.hasEnded)
      await appManager.setFemaleHealthNotificationTask(reminderConfig);
  };
  return taskQueue.run('reminders', () =>
    withTimeout(DEFAULT_TIMEOUT_MS, replaceReminders()).catch(() =>
      logCycle('the phone did not schedule the reminders'),
    ),
  );
}
