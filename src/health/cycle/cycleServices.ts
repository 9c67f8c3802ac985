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
import { _transformFemaleData, type Cycle, configOf } from './cycleConfig';

const turns = new TaskQueue();
/** Until the cloud is asked again that has failed, unless the network returns earlier. */
const RETRY_DELAY = 60_000;

/** Cycle dates and lengths are not for the log. */
export const logCycle = (step: string) => ConsoleLog._onConsoleLog('FemaleHealthScreen', step);

interface Report {
  cycle: Cycle;
  isTaken: boolean;
}

/** What the cloud is to know in each sign-in. */
const reports = new WeakMap<UserSession, Report>();

/** Tells the cloud, as often as it takes while the user is signed in. A later cycle takes an earlier one's place. */
export function uploadCycle(cycle: Cycle, signIn: UserSession): Promise<void> {
  reports.set(signIn, { cycle, isTaken: false });
  return signIn.taskQueue.run('cycle', async () => {
    for (let report = reports.get(signIn); report && !report.isTaken; report = reports.get(signIn)) {
      report.isTaken = await isTaken(signIn, report.cycle);
      if (signIn.hasEnded) return;
      if (!report.isTaken) await nextChance();
    }
  });
}

async function isTaken(signIn: UserSession, cycle: Cycle): Promise<boolean> {
  const { startTime, endTime, femalePeriod, femaleCycle } = _transformFemaleData(cycle);
  const record = {
    femaleRecentTime: startTime,
    femaleEndTime: endTime,
    femalePeriod: String(femalePeriod),
    femaleCycle: String(femaleCycle),
  };
  try {
    await callCloudAs(signIn, new VmWatchFetchAccess()._onUpdateWomenHealthData, record);
    logCycle('the cloud has taken the cycle');
    return true;
  } catch (failure) {
    logCycle(`the cloud has not taken the cycle: ${failure}`);
    return false;
  }
}

function nextChance(): Promise<void> {
  return new Promise((resolve) => {
    const goOn = () => {
      systemClock.clearTimeout(timer);
      network.remove();
      resolve();
    };
    const timer = systemClock.setTimeout(goOn, RETRY_DELAY);
    const network = systemServices.onBackOnline(goOn);
  });
}

/** The account's cycle. Undefined while the cloud has still to hear of a change, which the phone shows already. */
export async function fetchCycle() {
  const signIn = getCurrentSession();
  const report = reports.get(signIn);
  if (report && !report.isTaken) return undefined;
  const record = await callCloudAs(signIn, new VmWatchFetchAccess()._onGetWomenHealthData, {});
  return reports.get(signIn) === report ? record : undefined;
}

/** The phone reminds of what is predicted, so only as long as that is wanted. */
export function renewPhoneReminders(cycle: Cycle, signIn: UserSession): Promise<void> {
  const { isPhoneNotifyOpen, ...days } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
  const { appManager } = Iot;
  const task: FemaleCycleConfig = {
    ...configOf(cycle),
    notifySwitch: isPhoneNotifyOpen,
    cycleStartSwitch: isPhoneNotifyOpen,
    cycleStartNotifyBefore: days.daysBeforeCycle,
    ovulationStartSwitch: isPhoneNotifyOpen,
    ovulationStartNotifyBefore: days.daysBeforeOvulation,
    fertileStartSwitch: isPhoneNotifyOpen,
    fertileStartNotifyBefore: days.daysBeforeFertile,
  };
  const renew = async () => {
    if (signIn.hasEnded) return;
    await appManager.cancelFemaleHealthNotificationTask();
    if (isPhoneNotifyOpen && task.isPredictionOpen && !signIn.hasEnded)
      await appManager.setFemaleHealthNotificationTask(task);
  };
  return turns.run('reminders', () =>
    withTimeout(DEFAULT_TIMEOUT_MS, renew()).catch(() => logCycle('the phone has not taken the reminders')),
  );
}
