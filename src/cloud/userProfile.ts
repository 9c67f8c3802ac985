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

/** The user as the cloud knows him. Personal values and goals are cipher texts; an empty one is not set. */
export interface UserProfile extends UnitSettings {
  userId: string | number;
  /** 0 male, 1 female, anything else not set. */
  gender: string;
  /** Centimetres. */
  height: string;
  /** Kilograms. */
  weight: string;
  /** The same in pounds. */
  weightLb: string;
  /** YYYY-MM-DD. */
  birthday: string;
  nickName: string;
  /** Without steps in it, the account hasn't seen the first-run guide. */
  exercisePlan?: Partial<ExercisePlan>;
}
