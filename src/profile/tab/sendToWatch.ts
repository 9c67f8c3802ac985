import { getCurrentSession } from '../../cloud/UserSession';
import type { UserProfile } from '../../cloud/userProfile';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { isWatchConnected } from '../../device/checkWatchConnection';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { _onGetAge } from '../../device/presence/setUpWatch';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { _onMillennialsChangeNumber } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { decryptGoals } from '../goals/goalConversions';
import { createGoalRows, type DailyTargetRow } from '../goals/goalRows';
import { Gender, omitUndefined, type PersonalProfile } from '../person/personalProfile';
import { updateLocalProfile } from '../person/storedProfile';

/** Stands for a value that the user hasn't set. */
const NOT_SET_CODE = '255';

const log = (message: string) => ConsoleLog._onConsoleLog('MineScreen', message);

/**
 * Sends data to the connected watch once earlier data has been sent. Otherwise, a slow watch could apply old data last.
 */
function queueForWatch(contentName: 'goals' | 'profile', send: () => Promise<unknown>): Promise<void> {
  const session = getCurrentSession();
  return session.taskQueue.run(`${contentName} for the watch`, async () => {
    if (session.hasEnded || !(await isWatchConnected())) return;
    await withTimeout(DEFAULT_TIMEOUT_MS, send()).catch(() =>
      log(`sending the ${contentName} to the watch failed`),
    );
  });
}

/** Sends the goals to the connected watch, in the format of its model. */
export async function sendGoals(rows: readonly DailyTargetRow[]): Promise<void> {
  const [first, second, third] = rows.map(({ value }) => String(_onMillennialsChangeNumber(value)));
  if (!first || !second || !third) return;
  const { setDailyTarget, setDailyTargetToQIV } = Iot.devicesManager;
  const { pid } = ConnectDevicePresence.getInstance();
  await queueForWatch('goals', () => {
    if (isSecondWatchModel(pid)) {
      const [calories, activeMinutes, standCount] = [first, second, third];
      return setDailyTargetToQIV(createSecondModelGoals(calories, activeMinutes, standCount));
    }
    const [steps, calories, distance] = [first, second, third];
    return setDailyTarget(steps, distance, calories);
  });
}

/** Sends the goals of the user's account to the connected watch. */
export async function sendSavedGoals(): Promise<void> {
  const { pid, userInfo } = ConnectDevicePresence.getInstance();
  if (!userInfo?.exercisePlan) return;
  const { dailyTargetCache, unitProps } = DataCache.getInstance();
  const goals = await decryptGoals(userInfo.exercisePlan, dailyTargetCache, unitProps.lengthUnitType);
  await sendGoals(createGoalRows(pid, goals, unitProps.lengthUnitType));
}

/** Encodes the goals for the second watch model. It only shows three, but needs the others, too. */
function createSecondModelGoals(calory: string, moderateToHighIntensity: string, stand: string): string {
  return JSON.stringify({
    version: 2,
    steps: '2000',
    calory,
    distance: getSecondModelDistance(),
    activityTargetTime: '360',
    moderateToHighIntensity,
    stand,
    stepAchievedWarnSwitch: true,
    distanceAchievedWarnSwitch: true,
    caloryAchievedWarnSwitch: true,
    activityAchievedWarnSwitch: true,
    moderateAchievedWarnSwitch: true,
    standAchievedWarnSwitch: true,
  });
}

/**
 * Returns the distance goal in kilometres, rounded up. It is always 4 kilometres or 4 miles, because the second watch
 * model doesn't show it.
 */
function getSecondModelDistance(): string {
  const defaultDistance = '4';
  if (DataCache.getInstance().unitProps.lengthUnitType === LengthUnit.CM_KM) return defaultDistance;
  return Math.ceil(Number(UnitConvertTool._onConvertMiToKm(defaultDistance))).toFixed(1);
}

/**
 * Sends the user's data to the watch, and saves it for later connections and for other screens. All of them use
 * centimetres and kilograms. Values that are left out stay unchanged.
 */
export async function sendProfile(profile: PersonalProfile): Promise<void> {
  const watchValues = toWatchValues(updateLocalProfile(toUserProfile(profile)));
  await queueForWatch('profile', () => Iot.devicesManager.setUserInfo('', ...watchValues));
}

/** Returns the height, the weight, the age and the gender of a decrypted profile, in the format of the watch. */
function toWatchValues({ height, weight, birthday, gender }: Partial<UserProfile>) {
  const age = birthday ? String(_onGetAge(birthday)) : NOT_SET_CODE;
  const genderCode = gender && gender !== String(Gender.notSet) ? gender : NOT_SET_CODE;
  return [height || '0', weight || '0', age, genderCode] as const;
}

function toUserProfile({ height, weight, birth, gender }: PersonalProfile): Partial<UserProfile> {
  return omitUndefined({
    height: height === '' ? '0' : height,
    weight: weight === '' ? '0' : weight,
    birthday: birth,
    gender: gender === Gender.notSet ? NOT_SET_CODE : gender?.toString(),
  });
}
