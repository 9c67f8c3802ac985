import { callCloud, callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { _transformFemaleData, type Cycle, createCycleConfig } from './cycleConfig';

const taskQueue = new TaskQueue();

/** Writes to the log. Don't pass dates or lengths of a cycle, because they are private. */
export const logCycle = (message: string) => ConsoleLog._onConsoleLog('FemaleHealthScreen', message);

/** The latest cycle of each session, until it's uploaded. */
const pendingCycles = new WeakMap<UserSession, Cycle>();

/** Uploads the cycle. If that fails, `uploadPendingCycle` tries again. */
export function uploadCycle(cycle: Cycle, session: UserSession): Promise<void> {
  pendingCycles.set(session, cycle);
  return uploadPendingCycle(session);
}

/** Repeats a failed upload. Call this when the network returns. */
export function uploadPendingCycle(session = getCurrentSession()): Promise<void> {
  return session.taskQueue.run('cycle', async () => {
    const cycle = pendingCycles.get(session);
    if (!cycle) return;
    const { startTime, endTime, femalePeriod, femaleCycle } = _transformFemaleData(cycle);
    const record = {
      femaleRecentTime: startTime,
      femaleEndTime: endTime,
      femalePeriod: String(femalePeriod),
      femaleCycle: String(femaleCycle),
    };
    try {
      await callCloudAs(session, new VmWatchFetchAccess()._onUpdateWomenHealthData, record);
      if (pendingCycles.get(session) === cycle) pendingCycles.delete(session);
      logCycle('the cycle was uploaded');
    } catch (error) {
      logCycle(`the cycle was not uploaded: ${error}`);
    }
  });
}

/** Returns the cycle from the user's account. Returns undefined if the phone has a newer one to upload. */
export async function requestCycle() {
  return pendingCycles.has(getCurrentSession())
    ? undefined
    : callCloud(new VmWatchFetchAccess()._onGetWomenHealthData, {});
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
