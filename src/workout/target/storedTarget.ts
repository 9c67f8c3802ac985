import { recordStore } from '../../platform/storage/RecordStore';
import type { WorkoutTarget } from '../run/ExerciseCore';
import { SetTargetType } from '../SetTargetType';

/** Each kind of target has a key of its own; where there are several, the last one counts. */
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

/** The user's target for his workouts; without one, the usual values stand ready. */
export async function readTarget(): Promise<WorkoutTarget> {
  let target = USUAL_TARGET;
  for (const kind of KINDS) {
    const value = await recordStore.load<string>(KEYS[kind]).catch(() => undefined);
    if (value !== undefined) target = withTargetValue({ ...USUAL_TARGET, topSelectType: kind }, value);
  }
  return target;
}

export async function saveTarget(target: WorkoutTarget): Promise<void> {
  await recordStore.save(KEYS[target.topSelectType], targetValue(target));
  const others = KINDS.filter((kind) => kind !== target.topSelectType);
  await Promise.all(others.map((kind) => recordStore.remove(KEYS[kind])));
}
