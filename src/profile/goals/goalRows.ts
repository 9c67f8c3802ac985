import { createNumberRows } from '../../app/widgets/targetRows';
import type { ExercisePlan } from '../../cloud/userProfile';
import { WatchAppearanceType } from '../../device/enumerations';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { _onNumberWithCommas, _toUpperCaseFirst } from '../../platform/texts';
import { LengthUnit } from '../../platform/units';
import { formatGoal, type Goals } from './goalConversions';

/** A daily goal as the screen shows it. */
export interface DailyTargetRow {
  goal: keyof ExercisePlan;
  title: string;
  /** Formatted with thousands separators. A distance is in the user's unit. */
  value: string;
  unit: string;
}

const goalsByModel = {
  first: ['step', 'heat', 'distance'],
  second: ['heat', 'trainingTime', 'standCount'],
} as const;

type DisplayedGoal = (typeof goalsByModel)['first' | 'second'][number];

const titleKeys: Record<DisplayedGoal, TranslationKey> = {
  step: 'step',
  heat: 'calories',
  distance: 'distance',
  trainingTime: 'moderate_to_high_intensity',
  standCount: 'stand',
};

const unitKeys: Record<Exclude<DisplayedGoal, 'distance'>, TranslationKey> = {
  step: 'unit_step',
  heat: 'unit_kilocalorie',
  trainingTime: 'minutes',
  standCount: 'steps',
};

function getUnit(goal: DisplayedGoal, lengthUnit: LengthUnit): string {
  if (goal !== 'distance') return Strings(unitKeys[goal]);
  return _toUpperCaseFirst(Strings(lengthUnit === LengthUnit.CM_KM ? 'kilometre' : 'mi'));
}

/** Returns the three goals that this watch model shows, in the order of the watch. */
export function createGoalRows(pid: string, goals: Goals, lengthUnit: LengthUnit): DailyTargetRow[] {
  const displayedGoals = goalsByModel[pid === WatchAppearanceType.square2 ? 'second' : 'first'];
  return displayedGoals.map((goal) => ({
    goal,
    title: Strings(titleKeys[goal]),
    value: formatGoal(goal, goals, lengthUnit),
    unit: getUnit(goal, lengthUnit),
  }));
}

/** Returns the values that the user can select for a goal. */
export function getGoalOptions(goal: DailyTargetRow['goal'], lengthUnit: LengthUnit): string[] {
  switch (goal) {
    case 'step':
      return createNumberRows(2, 30, '000').map(_onNumberWithCommas);
    case 'heat':
      return createNumberRows(1, 50, '00').map(_onNumberWithCommas);
    case 'distance':
      return createNumberRows(1, phone.os === 'android' && lengthUnit === LengthUnit.IN_MI ? 19 : 30, '.0');
    case 'trainingTime':
      return createNumberRows(3, 9, '0');
    default:
      return createNumberRows(6, 16);
  }
}
