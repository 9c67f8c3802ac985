import { recordStore } from '../../platform/storage/RecordStore';
import type { WorkoutTarget } from '../run/WorkoutModel';
import { SetTargetType } from '../SetTargetType';

/**
 * Start of the storage key for each type of target. The user's ID follows. If several are stored, the last one in this
 * order counts.
 */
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

/** The values that are selected at first. */
export const DEFAULT_TARGET: WorkoutTarget = {
  topSelectType: SetTargetType.noTarget,
  distanceValue: '10.0',
  timValue: '5.0',
  caloryValue: '1,000',
};

/** Returns the value of the selected type, as a text in its stored format. */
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

const getStorageKey = (targetType: SetTargetType, userId: number) => `${STORAGE_KEYS[targetType]}${userId}`;

/** Returns the user's target, or default values if there is none. */
export async function loadTarget(userId: number): Promise<WorkoutTarget> {
  let target = DEFAULT_TARGET;
  for (const targetType of TARGET_TYPES) {
    const value = await recordStore.load<string>(getStorageKey(targetType, userId)).catch(() => undefined);
    if (value !== undefined)
      target = withTargetValue({ ...DEFAULT_TARGET, topSelectType: targetType }, value);
  }
  return target;
}

export async function saveTarget(userId: number, target: WorkoutTarget): Promise<void> {
  await recordStore.save(getStorageKey(target.topSelectType, userId), getTargetValue(target));
  const otherTypes = TARGET_TYPES.filter((targetType) => targetType !== target.topSelectType);
  await Promise.all(otherTypes.map((targetType) => recordStore.remove(getStorageKey(targetType, userId))));
}
