import { askAs } from '../../cloud/ask';
import { currentSignIn } from '../../cloud/SignIn';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { inTime } from '../../platform/inTime';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { Turns } from '../../platform/storage/Turns';
import { _transformFemaleData } from './cycleConfig';

const turns = new Turns();
const PATIENCE = 15_000;

/** Cycle dates and lengths are not for the log. */
export const logCycle = (step: string) => ConsoleLog._onConsoleLog('FemaleHealthScreen', step);

export function uploadCycle(config: FemaleCycleConfig): Promise<void> {
  const { startTime, endTime, femalePeriod, femaleCycle } = _transformFemaleData(config);
  const record = {
    femaleRecentTime: startTime,
    femaleEndTime: endTime,
    femalePeriod: String(femalePeriod),
    femaleCycle: String(femaleCycle),
  };
  const signIn = currentSignIn();
  // One after the other, or an older request that took its time would have the last word.
  return signIn.turns.take('cycle', () =>
    askAs(signIn, new VmWatchFetchAccess()._onUpdateWomenHealthData, record).then(
      () => logCycle('the cloud has taken the cycle'),
      (failure) => logCycle(`the cloud has not taken the cycle: ${failure}`),
    ),
  );
}

/** The phone reminds of what is predicted, so only as long as that is wanted. */
export function renewPhoneReminders(config: FemaleCycleConfig): Promise<void> {
  const { isPhoneNotifyOpen, ...days } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
  const { appManager } = Iot;
  const task: FemaleCycleConfig = {
    ...config,
    notifySwitch: isPhoneNotifyOpen,
    cycleStartSwitch: isPhoneNotifyOpen,
    cycleStartNotifyBefore: days.daysBeforeCycle,
    ovulationStartSwitch: isPhoneNotifyOpen,
    ovulationStartNotifyBefore: days.daysBeforeOvulation,
    fertileStartSwitch: isPhoneNotifyOpen,
    fertileStartNotifyBefore: days.daysBeforeFertile,
  };
  const signIn = currentSignIn();
  const renew = async () => {
    if (signIn.isOver) return;
    await appManager.cancelFemaleHealthNotificationTask();
    if (isPhoneNotifyOpen && config.isPredictionOpen && !signIn.isOver)
      await appManager.setFemaleHealthNotificationTask(task);
  };
  return turns.take('reminders', () =>
    inTime(PATIENCE, renew()).catch(() => logCycle('the phone has not taken the reminders')),
  );
}
