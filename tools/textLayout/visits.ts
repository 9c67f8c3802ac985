import type { RouteName } from '../../src/app/navigation/types';
import type { TranslationKey } from '../../src/i18n/registers';
import type { AppPage } from './AppPage';

/** Something to do in the app. The texts are checked after each step. */
export interface Step {
  /** The route of the screen that is shown then. */
  screen: RouteName;
  /** The control that is tapped, if the screen was open before. */
  control?: TranslationKey;
  run: (app: AppPage) => Promise<void>;
}

/** Steps that belong together. */
export type Visit = readonly Step[];

const periods = ['week', 'month_name', 'year'] as const;

/** The controls to tap on each screen, in this order. They open sheets and dialogs, or show other parts of the screen. */
const controls: Partial<Record<RouteName, readonly TranslationKey[]>> = {
  addNewTaskReminderScreen: ['reminder', 'repeat'],
  bloodOxyKeepMonitor: ['blood_oxygen_low_text'],
  createNewAlarmScreen: ['time', 'repeat', 'label'],
  cycleSettingScreen: ['recent_cycle_title', 'cycle_period_title', 'cycle_title'],
  CustomDial: ['dial_style'],
  dailyTarget: ['calories'],
  deviceScreen: ['recover_set', 'unbind_device'],
  exerciseTargetSet: ['distance', 'target_duration', 'kcal'],
  femaleHealthNotifyScreen: ['watch_cycles_notify_title'],
  heartRateKeepMonitor: ['static_heart_rate_high_text'],
  historyDataScreen: ['common_sports_title'],
  quickCardDetailScreen: ['outdoor_running', 'strength_training'],
  sedentaryScreen: ['waterReminder', 'reminder_interval'],
  setting: ['exit_login', 'delete_account'],
  sleepSetting: ['target'],
  statisExerciseScreen: ['month_name', 'year', 'total', 'all'],
  statisHeartRateScreen: periods,
  statisticBloodOxygen: periods,
  statisticsSleepScreen: periods,
  statisticsStressScreen: periods,
  timeFormatScreen: ['time_format'],
  userFeedbackScreen: ['feedback_issue'],
  userInfoScren: ['avatar', 'nickname', 'gender', 'birthday', 'height', 'weight'],
};

const tabs = ['home', 'exerciseMainScreen', 'deviceScreen', 'mineScreen'] as const;

/** These screens start something that affects the others, so they are opened last. */
const disruptiveScreens: readonly RouteName[] = ['otaScreen', 'epoSendingScreen', 'deviceAddScreen'];

function createVisit(screen: RouteName, open: Step['run']): Visit {
  const runAfterDialog = (run: Step['run']) => async (app: AppPage) => {
    await app.closeDialog();
    await run(app);
  };
  const tapSteps = (controls[screen] ?? []).map(
    (control): Step => ({ screen, control, run: runAfterDialog((app) => app.tap(control)) }),
  );
  return [{ screen, run: runAfterDialog(open) }, ...tapSteps];
}

/** Starts a workout with a target, pauses it and ends it. Then the workout tab shows the target. */
const workoutVisit: Visit = [
  {
    screen: 'exerciseDuration',
    run: async (app) => {
      await app.closeDialog();
      await app.openTab(tabs.indexOf('exerciseMainScreen'));
      await app.openScreen('exerciseTargetSet');
      await app.tap('kcal');
      await app.tap('startexecise');
      // Wait until the countdown has ended, because it ignores taps.
      await app.waitForText(/^00:(?!00:00)\d\d:\d\d$/);
    },
  },
  {
    screen: 'exerciseDuration',
    control: 'suspend',
    run: async (app) => {
      await app.tap('suspend');
      // Right after the start, the workout sometimes ignores a tap.
      if (!(await app.hasControl('end_the_movement'))) await app.tap('suspend');
    },
  },
  {
    screen: 'exerciseDuration',
    control: 'end_the_movement',
    run: (app) => app.hold('end_the_movement'),
  },
  {
    screen: 'exerciseMainScreen',
    run: async (app) => {
      // The app shows this dialog only if the workout was too short to be saved. On a slow machine, the workout can take
      // long enough.
      if (await app.hasControl('confirm')) await app.tap('confirm');
    },
  },
];

/** Shows the account's other watch on the device tab. This doesn't connect it. */
const disconnectedWatchVisit: Visit = [
  {
    screen: 'deviceScreen',
    control: 'switchDevice',
    run: async (app) => {
      await app.closeDialog();
      await app.openTab(tabs.indexOf('deviceScreen'));
      await app.tap('switchDevice');
    },
  },
  {
    screen: 'deviceScreen',
    control: 'reconnect',
    run: async (app) => {
      await app.page.getByRole('radio', { checked: false }).click();
      await app.waitForControl('reconnect');
    },
  },
];

/** Returns the tabs, and the screens of the panel's list. */
export function createVisits(routeNames: readonly string[]): Visit[] {
  const visitedElsewhere: readonly string[] = ['Home', 'exerciseDuration', ...disruptiveScreens];
  const screens = (routeNames as RouteName[]).filter((name) => !visitedElsewhere.includes(name));
  return [
    // The tabs come first, because the other screens cover them.
    workoutVisit,
    ...tabs.map((name, index) => createVisit(name, (app) => app.openTab(index))),
    disconnectedWatchVisit,
    ...[...screens, ...disruptiveScreens].map((name) => createVisit(name, (app) => app.openScreen(name))),
  ];
}

/** The screens before the login. */
export const accountVisits: readonly Visit[] = [
  [
    { screen: 'Login', run: (app) => app.waitForControl('login') },
    { screen: 'register', run: (app) => app.tap('register') },
    {
      screen: 'forgotPsd',
      run: async (app) => {
        await app.goBack();
        await app.tap('getBack_password');
      },
    },
  ],
];
