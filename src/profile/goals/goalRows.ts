/*
 * Builds the rows of daily goals for a watch model and the lists of values the user can pick from.
 * The model decides which goals appear, and each key is then looked up for its title, value and
 * unit. Both exported functions take the length unit, because a distance depends on it.
 */
import { createNumberRows } from '../../app/widgets/targetRows';
import type { ExercisePlan } from '../../cloud/userProfile';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { _onNumberWithCommas, _toUpperCaseFirst } from '../../platform/texts';
import { LengthUnit } from '../../platform/units';
import { formatGoal, type Goals } from './goalConversions';

/** A daily goal as the screen shows it. */
export interface DailyTargetRow {
  goalKey: keyof ExercisePlan;
  title: string;
  /** Formatted with thousands separators. A distance is in the user's unit. */
  value: string;
  unit: string;
}

/**
 * Rows appear in the order of these lists. DisplayedGoalKey is derived from them, so a key added
 * here needs a title, and a unit unless it is the distance, before the code compiles.
 */
const goalKeysByWatchModel = {
  first: ['step', 'heat', 'distance'],
  second: ['heat', 'trainingTime', 'standCount'],
} as const;

type DisplayedGoalKey = (typeof goalKeysByWatchModel)['first' | 'second'][number];

const titleKeys: Record<DisplayedGoalKey, TranslationKey> = {
  step: 'step',
  heat: 'calories',
  distance: 'distance',
  trainingTime: 'moderate_to_high_intensity',
  standCount: 'stand',
};

const unitKeys: Record<Exclude<DisplayedGoalKey, 'distance'>, TranslationKey> = {
  step: 'unit_step',
  heat: 'unit_kilocalorie',
  trainingTime: 'minutes',
  standCount: 'steps',
};

function getUnit(goalKey: DisplayedGoalKey, lengthUnit: LengthUnit): string {
  // The check also narrows the key: unitKeys has no entry for the distance, whose unit depends on
  // the user's setting.
  if (goalKey !== 'distance') return Strings(unitKeys[goalKey]);
  return _toUpperCaseFirst(Strings(lengthUnit === LengthUnit.CM_KM ? 'kilometre' : 'mi'));
}

/** Returns the three goals that this watch model shows, in the order of the watch. */
export function createGoalRows(pid: string, goals: Goals, lengthUnit: LengthUnit): DailyTargetRow[] {
  const displayedGoalKeys = goalKeysByWatchModel[isSecondWatchModel(pid) ? 'second' : 'first'];
  return displayedGoalKeys.map((goalKey) => ({
    goalKey,
    title: Strings(titleKeys[goalKey]),
    value: formatGoal(goalKey, goals, lengthUnit),
    unit: getUnit(goalKey, lengthUnit),
  }));
}

/** Returns the values that the user can select for a goal. */
export function getGoalOptions(goalKey: DailyTargetRow['goalKey'], lengthUnit: LengthUnit): string[] {
  switch (goalKey) {
    case 'step':
      return createNumberRows(2, 30, '000').map(_onNumberWithCommas);
    case 'heat':
      return createNumberRows(1, 50, '00').map(_onNumberWithCommas);
    case 'distance':
      // The lower limit of 19 applies only to miles on Android. Kilometres on Android, and both
      // units elsewhere, use 30.
      return createNumberRows(1, phone.os === 'android' && lengthUnit === LengthUnit.IN_MI ? 19 : 30, '.0');
    case 'trainingTime':
      return createNumberRows(3, 9, '0');
    // Handles standCount, and also sportTime, which the parameter type allows although neither
    // watch model lists it.
    default:
      return createNumberRows(6, 16);
  }
}
