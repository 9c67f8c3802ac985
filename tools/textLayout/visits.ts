import type { RouteName } from '../../src/app/navigation/types';
import type { TranslationKey } from '../../src/i18n/registers';
import type { AppPage } from './AppPage';

/** A screen to check. */
export interface Visit {
  name: string;
  open: (app: AppPage) => Promise<void>;
  /** Names of the controls that open the screen's sheets, or show its other contents. They are tapped in this order. */
  taps?: readonly TranslationKey[];
}

const periods = ['week', 'month_name', 'year'] as const;

/** The controls to tap on each screen. */
const taps: Partial<Record<RouteName, readonly TranslationKey[]>> = {
  addNewTaskReminderScreen: ['reminder'],
  bloodOxyKeepMonitor: ['blood_oxygen_low_text'],
  createNewAlarmScreen: ['time', 'repeat', 'label'],
  cycleSettingScreen: ['recent_cycle_title', 'cycle_period_title', 'cycle_title'],
  CustomDial: ['dial_style'],
  dailyTarget: ['calories'],
  exerciseTargetSet: ['distance', 'target_duration', 'kcal'],
  femaleHealthNotifyScreen: ['watch_cycles_notify_title'],
  heartRateKeepMonitor: ['static_heart_rate_high_text'],
  sedentaryScreen: ['waterReminder'],
  setting: ['exit_login', 'delete_account'],
  sleepSetting: ['target'],
  statisExerciseScreen: ['month_name', 'year', 'total'],
  statisHeartRateScreen: periods,
  statisticBloodOxygen: periods,
  statisticsSleepScreen: periods,
  statisticsStressScreen: periods,
  timeFormatScreen: ['time_format'],
  userFeedbackScreen: ['feedback_issue'],
  userInfoScren: ['avatar', 'nickname', 'gender', 'birthday', 'height', 'weight'],
};

/** These screens start something that affects the others, so they are opened last. */
const disruptiveScreens: readonly string[] = [
  'exerciseDuration',
  'otaScreen',
  'epoSendingScreen',
  'deviceAddScreen',
] satisfies RouteName[];

const tabNames = ['home', 'exerciseMainScreen', 'deviceScreen', 'mineScreen'];
const tabVisits = tabNames.map((name, index): Visit => ({ name, open: (app) => app.openTab(index) }));

/** Returns the tabs, and the screens of the panel's list. */
export function createVisits(routeNames: readonly string[]): Visit[] {
  const screenNames = routeNames.filter((name) => name !== 'Home' && !disruptiveScreens.includes(name));
  const screenVisits = [...screenNames, ...disruptiveScreens].map(
    (name): Visit => ({
      name,
      open: (app) => app.openScreen(name),
      taps: taps[name as RouteName],
    }),
  );
  return [...tabVisits, ...screenVisits];
}
