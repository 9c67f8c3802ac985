import type { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../platform/units';

export interface ExercisePlan<Value = string> {
  step: Value;
  /** Kilocalories. */
  heat: Value;
  /** Kilometres. */
  distance: Value;
  /** Minutes of moderate to high intensity. */
  trainingTime: Value;
  standCount: Value;
  sportTime: Value;
}

export interface UnitSettings {
  unitLength: LengthUnit;
  unitWeight: WeightUnit;
  unitTemp: TempUnit;
  unitTime: HourTimeUnit;
}

/**
 * The user's profile in the cloud. Personal values and goals are encrypted. An empty string means that a value isn't
 * set.
 */
export interface UserProfile extends UnitSettings {
  userId: string | number;
  /** 0: male, 1: female, anything else: not set. */
  gender: string;
  /** Centimetres. */
  height: string;
  /** Kilograms. */
  weight: string;
  /** The weight in pounds. */
  weightLb: string;
  /** Format: YYYY-MM-DD. */
  birthday: string;
  nickName: string;
  /** If it has no step goal, the user hasn't completed the guide for new users. */
  exercisePlan?: Partial<ExercisePlan>;
}
