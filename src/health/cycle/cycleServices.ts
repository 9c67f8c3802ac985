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
/** Until the cloud is asked again that has failed, unless the network returns earlier. */
const RETRY_DELAY_MS = 60_000;

/** Cycle dates and lengths are not for the log. */
export const logCycle = (message: string) => ConsoleLog._onConsoleLog('FemaleHealthScreen', message);

interface CycleUpload {
  cycle: Cycle;
  isUploaded: boolean;
}

/** What the cloud is to know in each sign-in. */
const latestUploads = new WeakMap<UserSession, CycleUpload>();

/** Tells the cloud, as often as it takes while the user is signed in. A later cycle takes an earlier one's place. */
export function uploadCycle(cycle: Cycle, session: UserSession): Promise<void> {
  latestUploads.set(session, { cycle, isUploaded: false });
  return session.taskQueue.run('cycle', async () => {
    for (
      let upload = latestUploads.get(session);
      upload && !upload.isUploaded;
      upload = latestUploads.get(session)
    ) {
      upload.isUploaded = await tryUpload(session, upload.cycle);
      if (session.hasEnded) return;
      if (!upload.isUploaded) await waitForRetry();
    }
  });
}

async function tryUpload(session: UserSession, cycle: Cycle): Promise<boolean> {
  const { startTime, endTime, femalePeriod, femaleCycle } = _transformFemaleData(cycle);
  const record = {
    femaleRecentTime: startTime,
    femaleEndTime: endTime,
    femalePeriod: String(femalePeriod),
    femaleCycle: String(femaleCycle),
  };
  try {
    await callCloudAs(session, new VmWatchFetchAccess()._onUpdateWomenHealthData, record);
    logCycle('the cloud has taken the cycle');
    return true;
  } catch (error) {
    logCycle(`the cloud has not taken the cycle: ${error}`);
    return false;
  }
}

function waitForRetry(): Promise<void> {
  return new Promise((resolve) => {
    const retry = () => {
      systemClock.clearTimeout(timer);
      networkSubscription.remove();
      resolve();
    };
    const timer = systemClock.setTimeout(retry, RETRY_DELAY_MS);
    const networkSubscription = systemServices.onBackOnline(retry);
  });
}

/** The account's cycle. Undefined while the cloud has still to hear of a change, which the phone shows already. */
export async function requestCycle() {
  const session = getCurrentSession();
  const upload = latestUploads.get(session);
  if (upload && !upload.isUploaded) return undefined;
  const record = await callCloudAs(session, new VmWatchFetchAccess()._onGetWomenHealthData, {});
  return latestUploads.get(session) === upload ? record : undefined;
}

/** The phone reminds of what is predicted, so only as long as that is wanted. */
export function schedulePhoneReminders(cycle: Cycle, session: UserSession): Promise<void> {
  const { isPhoneNotifyOpen, ...days } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
  const { appManager } = Iot;
  const reminderConfig: FemaleCycleConfig = {
    ...createCycleConfig(cycle),
    notifySwitch: isPhoneNotifyOpen,
    cycleStartSwitch: isPhoneNotifyOpen,
    cycleStartNotifyBefore: days.daysBeforeCycle,
    ovulationStartSwitch: isPhoneNotifyOpen,
    ovulationStartNotifyBefore: days.daysBeforeOvulation,
    fertileStartSwitch: isPhoneNotifyOpen,
    fertileStartNotifyBefore: days.daysBeforeFertile,
  };
  const replaceReminders = async () => {
    if (session.hasEnded) return;
    await appManager.cancelFemaleHealthNotificationTask();
    if (isPhoneNotifyOpen && reminderConfig.isPredictionOpen && !session.hasEnded)
      await appManager.setFemaleHealthNotificationTask(reminderConfig);
  };
  return taskQueue.run('reminders', () =>
    withTimeout(DEFAULT_TIMEOUT_MS, replaceReminders()).catch(() =>
      logCycle('the phone has not taken the reminders'),
    ),
  );
}
