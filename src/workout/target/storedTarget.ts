import { recordStore } from '../../platform/storage/RecordStore';
import type { WorkoutTarget } from '../run/ExerciseCore';
import { SetTargetType } from '../SetTargetType';

/** Each kind of target has a key of its own, which the user's number follows; where there are several, the last one counts. */
const KEYS = {
  [SetTargetType.noTarget]: 'NOTARGET',
  [SetTargetType.distanceTarget]: 'DISTANCETARGET',
  [SetTargetType.timeTarget]: 'TIMETARGET',
  [SetTargetType.caloryTarget]: 'CALORYTARGET',
} as const;

const KINDS = [
  SetTargetType.noTarget,
  SetTargetType.distanceTarget,
  SetTargetType.timeTarget,
  SetTargetType.caloryTarget,
] as const;

const FIELDS = {
  [SetTargetType.distanceTarget]: 'distanceValue',
  [SetTargetType.timeTarget]: 'timValue',
  [SetTargetType.caloryTarget]: 'caloryValue',
} as const;

/** What the pickers offer first. */
export const USUAL_TARGET: WorkoutTarget = {
  topSelectType: SetTargetType.noTarget,
  distanceValue: '10.0',
  timValue: '5.0',
  caloryValue: '1,000',
};

/** The value of a target, in the words of its kind. */
export function targetValue(target: WorkoutTarget): string {
  const { topSelectType } = target;
  return topSelectType === SetTargetType.noTarget ? '0' : target[FIELDS[topSelectType]];
}

export function withTargetValue(target: WorkoutTarget, value: string): WorkoutTarget {
  const { topSelectType } = target;
  return topSelectType === SetTargetType.noTarget ? target : { ...target, [FIELDS[topSelectType]]: value };
}

/** Earlier versions kept one for all users of the phone, without their number. */
const keyOf = (kind: SetTargetType, userId: number | '') => `${KEYS[kind]}${userId}`;

async function storedTarget(userId: number | ''): Promise<WorkoutTarget | undefined> {
  let target: WorkoutTarget | undefined;
  for (const kind of KINDS) {
    const value = await recordStore.load<string>(keyOf(kind, userId)).catch(() => undefined);
    if (value !== undefined) target = withTargetValue({ ...USUAL_TARGET, topSelectType: kind }, value);
  }
  return target;
}

/** The user's target for his workouts; without one, the usual values stand ready. */
export async function readTarget(userId: number): Promise<WorkoutTarget> {
  const own = await storedTarget(userId);
  if (own) return own;
  const old = await storedTarget('');
  if (old) await saveTarget(userId, old).catch(() => {});
  return old ?? USUAL_TARGET;
}

export async function saveTarget(userId: number, target: WorkoutTarget): Promise<void> {
  await recordStore.save(keyOf(target.topSelectType, userId), targetValue(target));
  const others = KINDS.filter((kind) => kind !== target.topSelectType).map((kind) => keyOf(kind, userId));
  const old = KINDS.map((kind) => keyOf(kind, ''));
  await Promise.all([...others, ...old].map((key) => recordStore.remove(key)));
}
