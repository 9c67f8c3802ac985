import { numberRows } from '../../app/widgets/targetRows';
import type { ExercisePlan } from '../../cloud/userProfile';
import { WatchAppearanceType } from '../../device/enumerations';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { _onNumberWithCommas, _toUpperCaseFirst } from '../../platform/texts';
import { LengthUnit } from '../../platform/units';
import { type Goals, shownGoal } from './goals';

/** One goal as it is shown. */
export interface DailyTargetRow {
  goal: keyof ExercisePlan;
  title: string;
  /** With thousands separators; a distance in the user's unit. */
  value: string;
  unit: string;
}

const shownGoals = {
  first: ['step', 'heat', 'distance'],
  second: ['heat', 'trainingTime', 'standCount'],
} as const;

type ShownGoal = (typeof shownGoals)['first' | 'second'][number];

const titles: Record<ShownGoal, TranslationKey> = {
  step: 'step',
  heat: 'calories',
  distance: 'distance',
  trainingTime: 'moderate_to_high_intensity',
  standCount: 'stand',
};

const units: Record<Exclude<ShownGoal, 'distance'>, TranslationKey> = {
  step: 'unit_step',
  heat: 'unit_kilocalorie',
  trainingTime: 'minutes',
  standCount: 'steps',
};

function unitOf(goal: ShownGoal, lengthUnit: LengthUnit): string {
  if (goal !== 'distance') return Strings(units[goal]);
  return _toUpperCaseFirst(Strings(lengthUnit === LengthUnit.CM_KM ? 'kilometre' : 'mi'));
}

/** The three goals that the watch shows, in its order. */
export function goalRows(pid: string, goals: Goals, lengthUnit: LengthUnit): DailyTargetRow[] {
  const shown = shownGoals[pid === WatchAppearanceType.square2 ? 'second' : 'first'];
  return shown.map((goal) => ({
    goal,
    title: Strings(titles[goal]),
    value: shownGoal(goal, goals, lengthUnit),
    unit: unitOf(goal, lengthUnit),
  }));
}

/** The values to choose from. */
export function goalChoices(goal: DailyTargetRow['goal'], lengthUnit: LengthUnit): string[] {
  switch (goal) {
    case 'step':
      return numberRows(2, 30, '000').map(_onNumberWithCommas);
    case 'heat':
      return numberRows(1, 50, '00').map(_onNumberWithCommas);
    case 'distance':
      return numberRows(1, phone.kind === 'android' && lengthUnit === LengthUnit.IN_MI ? 19 : 30, '.0');
    case 'trainingTime':
      return numberRows(3, 9, '0');
    default:
      return numberRows(6, 16);
  }
}
