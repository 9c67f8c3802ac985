import { recordStore } from '../../platform/storage/RecordStore';
import type { WorkoutTarget } from '../run/WorkoutModel';
import { SetTargetType } from '../SetTargetType';

/** Each kind of target has a key of its own, which the user's number follows; where there are several, the last one counts. */
const STORAGE_KEYS = {
  [SetTargetType.noTarget]: 'NOTARGET',
  [SetTargetType.distanceTarget]: 'DISTANCETARGET',
  [SetTargetType.timeTarget]: 'TIMETARGET',
  [SetTargetType.caloryTarget]: 'CALORYTARGET',
} as const;

const TARGET_TYPES = [
  SetTargetType.noTarget,
  SetTargetType.distanceTarget,
  SetTargetType.timeTarget,
  SetTargetType.caloryTarget,
] as const;

const VALUE_FIELDS = {
  [SetTargetType.distanceTarget]: 'distanceValue',
  [SetTargetType.timeTarget]: 'timValue',
  [SetTargetType.caloryTarget]: 'caloryValue',
} as const;

/** What the pickers offer first. */
export const DEFAULT_TARGET: WorkoutTarget = {
  topSelectType: SetTargetType.noTarget,
  distanceValue: '10.0',
  timValue: '5.0',
  caloryValue: '1,000',
};

/** The value of a target, in the words of its kind. */
export function getTargetValue(target: WorkoutTarget): string {
  const { topSelectType } = target;
  return topSelectType === SetTargetType.noTarget ? '0' : target[VALUE_FIELDS[topSelectType]];
}

export function withTargetValue(target: WorkoutTarget, value: string): WorkoutTarget {
  const { topSelectType } = target;
  return topSelectType === SetTargetType.noTarget
    ? target
    : { ...target, [VALUE_FIELDS[topSelectType]]: value };
}

/** Earlier versions kept one for all users of the phone, without their number. */
const getStorageKey = (targetType: SetTargetType, userId: number | '') =>
  `${STORAGE_KEYS[targetType]}${userId}`;

async function loadStoredTarget(userId: number | ''): Promise<WorkoutTarget | undefined> {
  let target: WorkoutTarget | undefined;
  for (const targetType of TARGET_TYPES) {
    const value = await recordStore.load<string>(getStorageKey(targetType, userId)).catch(() => undefined);
    if (value !== undefined)
      target = withTargetValue({ ...DEFAULT_TARGET, topSelectType: targetType }, value);
  }
  return target;
}

/** The user's target for his workouts; without one, the usual values stand ready. */
export async function loadTarget(userId: number): Promise<WorkoutTarget> {
  const userTarget = await loadStoredTarget(userId);
  if (userTarget) return userTarget;
  const sharedTarget = await loadStoredTarget('');
  if (sharedTarget) await saveTarget(userId, sharedTarget).catch(() => {});
  return sharedTarget ?? DEFAULT_TARGET;
}

export async function saveTarget(userId: number, target: WorkoutTarget): Promise<void> {
  await recordStore.save(getStorageKey(target.topSelectType, userId), getTargetValue(target));
  const otherKeys = TARGET_TYPES.filter((targetType) => targetType !== target.topSelectType).map(
    (targetType) => getStorageKey(targetType, userId),
  );
  const sharedKeys = TARGET_TYPES.map((targetType) => getStorageKey(targetType, ''));
  await Promise.all([...otherKeys, ...sharedKeys].map((key) => recordStore.remove(key)));
}
