import { getCurrentSession } from '../../cloud/UserSession';
import type { UserProfile } from '../../cloud/userProfile';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { isWatchConnected } from '../../device/checkWatchConnection';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { _onGetAge } from '../../device/presence/setUpWatch';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { isDeepEqual } from '../../platform/isDeepEqual';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFOS } from '../../platform/storageKeys';
import { _onMillennialsChangeNumber } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { createGoalRows, type DailyTargetRow } from '../goals/goalRows';
import { loadSavedGoals } from '../goals/savedGoals';
import { Gender, omitUndefined, type PersonalProfile } from '../person/personalProfile';

/** Stands for a value that the user hasn't set. */
const NOT_SET_CODE = '255';

const log = (message: string) => ConsoleLog._onConsoleLog('MineScreen', message);

/** Storage key of the goals that were last sent to this watch. */
const getSentGoalsKey = (mac: string) => `${mac.toLowerCase()} toldGoals`;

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

/** The latest goals. If the watch is still busy, only these are sent next. */
let latestRows: readonly DailyTargetRow[] = [];

/**
 * Sends the goals to the current watch, in the format of its model. If no watch is connected, they are sent with the
 * next connection.
 */
export async function sendGoals(rows: readonly DailyTargetRow[]): Promise<void> {
  const [first, second, third] = rows.map(({ value }) => String(_onMillennialsChangeNumber(value)));
  if (!first || !second || !third) return;
  latestRows = rows;
  const { pid } = ConnectDevicePresence.getInstance();
  await queueForWatch('goals', async () => {
    const { pid: currentPid, currentMac } = ConnectDevicePresence.getInstance();
    // Skip outdated goals, and goals for another watch model.
    if (rows !== latestRows || pid !== currentPid) return;
    const { signedInAt } = DataCache.getInstance().autoLoginCache;
    const { setDailyTarget, setDailyTargetToQIV } = Iot.devicesManager;
    if (isSecondWatchModel(pid)) {
      const [calories, activeMinutes, standCount] = [first, second, third];
      await setDailyTargetToQIV(createSecondModelGoals(calories, activeMinutes, standCount));
      log('sent the goals to the second watch model');
    } else {
      const [steps, calories, distance] = [first, second, third];
      await setDailyTarget(steps, distance, calories);
    }
    await recordStore.save(getSentGoalsKey(currentMac), formatSentGoals(rows, signedInAt));
  });
}

/**
 * Returns the phone's record of goals that were sent to a watch. It contains the time of the login, because another
 * phone may have sent other goals before that.
 */
const formatSentGoals = (rows: readonly DailyTargetRow[], signedInAt: number | undefined) =>
  [...rows.map(({ value }) => value), signedInAt].join(' ');

/**
 * Removes the phone's record of the goals that were sent to this watch, so that `sendSavedGoals` sends them again. Call
 * this when the watch was added or reset, because it then has its default goals.
 */
export const removeSentGoals = (mac: string): Promise<void> =>
  recordStore.remove(getSentGoalsKey(mac)).catch(() => log('the sent goals could not be removed'));

/**
 * Sends the user's goals to the connected watch, unless it has already got them. After a login, they are sent once more
 * as soon as the cloud has sent them, because those on the phone may be outdated.
 */
export async function sendSavedGoals(userId: number): Promise<void> {
  const savedGoals = await loadSavedGoals(userId);
  if (!savedGoals) return;
  const { pid, currentMac } = ConnectDevicePresence.getInstance();
  const rows = createGoalRows(pid, savedGoals.goals, DataCache.getInstance().unitProps.lengthUnitType);
  const sentGoals = await recordStore.load(getSentGoalsKey(currentMac)).catch(() => undefined);
  if (sentGoals !== formatSentGoals(rows, savedGoals.signedInAt)) await sendGoals(rows);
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
  const changedFields = toUserProfile(profile);
  if (Object.keys(changedFields).length === 0) return;
  const presence = ConnectDevicePresence.getInstance();
  const storedProfile = await recordStore.load<Partial<UserProfile>>(USER_INFOS).catch(() => undefined);
  const userInfo = { ...storedProfile, ...presence.userInfo, ...changedFields };
  if (presence.userInfo) presence.userInfo = userInfo;
  recordStore
    .save(USER_INFOS, { ...storedProfile, ...changedFields })
    .catch(() => log('saving the profile failed'));

  await sendBodyValues(userInfo);
}

/** Sends body values to the connected watch, unless it has already got the same ones from `previousProfile`. */
export async function sendBodyValues(
  profile: Partial<UserProfile>,
  previousProfile?: Partial<UserProfile>,
): Promise<void> {
  const values = toWatchValues(profile);
  if (previousProfile && isDeepEqual(values, toWatchValues(previousProfile))) return;
  await queueForWatch('profile', () => Iot.devicesManager.setUserInfo('', ...values));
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
