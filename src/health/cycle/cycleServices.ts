import { askAs } from '../../cloud/ask';
import { currentSignIn, type SignIn } from '../../cloud/SignIn';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { systemClock } from '../../platform/clock';
import { DataCache } from '../../platform/DataCache';
import { inTime, PATIENCE } from '../../platform/inTime';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { Turns } from '../../platform/storage/Turns';
import { systemServices } from '../../platform/systemServices';
import { _transformFemaleData, type Cycle, configOf } from './cycleConfig';

const turns = new Turns();
/** Until the cloud is asked again that has failed, unless the network returns earlier. */
const RETRY_DELAY = 60_000;

/** Cycle dates and lengths are not for the log. */
export const logCycle = (step: string) => ConsoleLog._onConsoleLog('FemaleHealthScreen', step);

interface Report {
  cycle: Cycle;
  isTaken: boolean;
}

/** What the cloud is to know in each sign-in. */
const reports = new WeakMap<SignIn, Report>();

/** Tells the cloud, as often as it takes while the user is signed in. A later cycle takes an earlier one's place. */
export function uploadCycle(cycle: Cycle, signIn: SignIn): Promise<void> {
  reports.set(signIn, { cycle, isTaken: false });
  return signIn.turns.take('cycle', async () => {
    for (let report = reports.get(signIn); report && !report.isTaken; report = reports.get(signIn)) {
      report.isTaken = await isTaken(signIn, report.cycle);
      if (signIn.isOver) return;
      if (!report.isTaken) await nextChance();
    }
  });
}

async function isTaken(signIn: SignIn, cycle: Cycle): Promise<boolean> {
  const { startTime, endTime, femalePeriod, femaleCycle } = _transformFemaleData(cycle);
  const record = {
    femaleRecentTime: startTime,
    femaleEndTime: endTime,
    femalePeriod: String(femalePeriod),
    femaleCycle: String(femaleCycle),
  };
  try {
    await askAs(signIn, new VmWatchFetchAccess()._onUpdateWomenHealthData, record);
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
    const network = systemServices.onNetworkReturn(goOn);
  });
}

/** The account's cycle. Undefined while the cloud has still to hear of a change, which the phone shows already. */
export async function fetchCycle() {
  const signIn = currentSignIn();
  const report = reports.get(signIn);
  if (report && !report.isTaken) return undefined;
  const record = await askAs(signIn, new VmWatchFetchAccess()._onGetWomenHealthData, {});
  return reports.get(signIn) === report ? record : undefined;
}

/** The phone reminds of what is predicted, so only as long as that is wanted. */
export function renewPhoneReminders(cycle: Cycle, signIn: SignIn): Promise<void> {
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
    if (signIn.isOver) return;
    await appManager.cancelFemaleHealthNotificationTask();
    if (isPhoneNotifyOpen && task.isPredictionOpen && !signIn.isOver)
      await appManager.setFemaleHealthNotificationTask(task);
  };
  return turns.take('reminders', () =>
    inTime(PATIENCE, renew()).catch(() => logCycle('the phone has not taken the reminders')),
  );
}
