/*
 * Opens the account, tab and main screens one by one with sample params, and checks that each
 * draws something and contains its expected text. The routes are joined from three route lists,
 * and the texts are typed by route name, so a new route doesn't compile here until it has a text.
 * Since requests get no response, the screens have to manage with their params and local data. A
 * second group of tests covers the two screens with lists that can be reordered.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { renderScreen } from '../app/navigation/screenTesting';
import type { ScreenComponent } from '../app/navigation/types';
import type { WatchIdentity } from '../device/presence/connectTypes';
import { LOGIN_INFO, OTHER_WATCH, WATCH } from '../device/testing';
import { getSampleParams } from './getSampleParams';
import { mainRoutes } from './mainRoutes';
import { accountRoutes } from './routes';
import { tabs } from './tabRoutes';

// Screens load the map only if it has a style. The test environment can't show maps, and would print a warning.
jest.mock('../app/widgets/map/useMapStyle', () => ({ useMapStyle: () => undefined }));

/**
 * Only the address and the `pid` are taken from the watch, and the login is the same for each
 * screen. The cast drops the params type of the single component, because this one call serves
 * them all.
 */
function openScreen({ name, getComponent }: RouteWithScreen, { mac, pid }: WatchIdentity) {
  renderScreen(getComponent() as ScreenComponent, getSampleParams(name, { mac, pid, loginInfo: LOGIN_INFO }));
}

// The cloud never responds.
beforeEach(() => void jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation());
// Unmounts the screen, so that its texts are gone from `document.body` before the next test
// searches there.
afterEach(cleanup);

/**
 * The names keep their literal types in this joined list. `RouteWithScreen`, and with it the keys
 * of `screenTexts`, depends on that.
 */
const tabScreens = tabs.flatMap((tab) => [...tab.routes]);

/**
 * `Home` is excluded both here and in the filter of `routes`. Change them together, because the
 * compiler doesn't check that a type guard's condition matches the type it claims.
 */
type RouteWithScreen =
  | Exclude<(typeof mainRoutes)[number], { name: 'Home' }>
  | (typeof accountRoutes)[number]
  | (typeof tabScreens)[number];

/**
 * The comparison is case-sensitive: the main route 'Home' is dropped, while the tab screen 'home'
 * stays in.
 */
const routes = [...accountRoutes, ...tabScreens, ...mainRoutes].filter(
  (route): route is RouteWithScreen => route.name !== 'Home',
);

/** Texts by which users recognize the screens. They are empty for screens that first have to load their texts. */
const screenTexts: Readonly<Record<RouteWithScreen['name'], string>> = {
  Login: 'SIGN IN',
  register: 'GENERATE',
  forgotPsd: 'Reset password',
  home: 'Steps',
  exerciseMainScreen: 'START',
  deviceScreen: 'Add device',
  mineScreen: 'DAILY GOAL',
  Scan: '',
  service: 'Open Source Licenses',
  historyDataScreen: 'STATISTICS',
  detailHistoryScreen: 'WORKOUT DETAILS',
  trajectoryHistoryScreen: 'WORKOUT DETAILS',
  statisExerciseScreen: 'Total',
  statisHeartRateScreen: 'HEART RATE',
  statisticsSleepScreen: 'SLEEP',
  statisticBloodOxygen: 'BLOOD OXYGEN',
  statisticsStressScreen: 'STRESS',
  todayTargetStatisticScreen: 'CALORIE',
  todayTargetSelectDateScreen: 'Filter by date',
  femaleHealthScreen: 'Cycles',
  femaleHealthNotifyScreen: 'Notifications',
  cycleSettingScreen: 'Adjust cycles',
  monthSelectScreen: 'Calendar',
  heartRateSetScreen: '24/7 HEART RATE MONITORING',
  timeFormatScreen: 'Time format',
  exerciseSet: 'Voice announcements',
  exerciseTargetSet: 'GOAL SETTINGS',
  exerciseDuration: 'Pace',
  deviceAddScreen: 'Add device',
  setting: 'Background protection',
  backgroundProtectionScreen: 'BACKGROUND PROTECTION',
  sleepSetting: 'DURATION',
  about: 'About',
  userInfoScren: 'Personal information',
  dailyTarget: 'DAILY GOAL',
  aboutDeviceScreen: 'About device',
  otaScreen: 'Update device',
  dateSelect: 'Filter by date',
  dialScreen: 'Dial gallery',
  MyDialScreen: 'Custom',
  editDialScreen: 'MINE',
  dialDetailScreen: 'Current watch face',
  dialMoreScreen: 'Classic',
  DialsSearchResult: 'Search watch faces',
  CustomDial: 'Background',
  callRemindScreen: 'Call reminder',
  notifyMessageScreen: 'NOTIFICATIONS',
  notifyMsgScreen: 'NOTIFICATIONS',
  moreNotifyMessage: 'Trains',
  sedentaryScreen: 'Water reminder',
  alarmListScreen: 'Alarm',
  worldClockScreen: 'WORLD CLOCK',
  taskRemindersScreen: 'Reminder',
  createNewAlarmScreen: 'Create alarm',
  quickReplyScreen: 'QUICK REPLY',
  createNewQuickReply: 'Add quick reply',
  addNewTaskReminderScreen: 'Add reminder',
  commonproblem: 'FAQ',
  userGuideScreen: 'User guide',
  uploadScreen: 'Upload Log',
  faqListScreen: '',
  permissionListScreen: 'PERMISSION MANAGEMENT',
  faqDeatilScreen: 'Section',
  faqDeviceTypeScreen: 'Choose your watch',
  contactsListScreen: 'Contacts settings',
  contactsListSearchScreen: 'Add contacts',
  brightScreen: 'Wake on wrist raise',
  sportsListScreen: 'Sports list',
  sportsListSearchScreen: 'Search',
  addWorldClockScreen: 'Choose a city',
  unitsSettingScreen: 'Unit settings',
  displaySettingScreen: 'Color theme',
  heartRateKeepMonitor: 'When wearing the watch',
  bloodOxyKeepMonitor: '24/7 BLOOD OXYGEN MONITORING',
  healthKeepMonitor: 'Health monitoring',
  autoPressureDetection: 'AUTO STRESS MONITORING',
  noticeGuide: 'Get access',
  epoSendingScreen: 'Syncing GPS data',
  healthConnect: 'SYNC WITH APPLE HEALTH',
  moreSettingScreen: 'More',
  findDeviceScreen: 'Find device',
  workoutDetectScreen: 'Workout detection',
  widgetsScreen: 'WIDGETS',
  quickCardScreen: 'WIDGETS',
  quickCardDetailScreen: 'Exercise time',
  quickCardListEditScreen: 'Widget 2',
  quickCardCommonSport: 'Sports list',
  syncWithThirdPartyScreen: 'Sync with third party services',
  stravaAuthorScreen: 'STRAVA',
  userFeedbackScreen: 'USER FEEDBACK',
  feedbackSelectDeviceScreen: 'SELECT YOUR DEVICE',
  feedbackSelectSuggestScreen: 'Suggestions for the product',
  feedbackSelectCategoryScreen: 'CATEGORY',
  userFeedbackSuccessScreen: 'Thank you for your feedback',
  vitalityScoreScreen: 'Ridizo Rurad',
  trainingLoadScreen: 'Training load',
  aboutScreen: 'About Ridizo Rurad',
};

// Jest replaces `$name` with the route's name, so a failure tells which screen is affected.
it.each(routes)('opens the right screen directly, with sample params: $name', async (route) => {
  openScreen(route, WATCH);
  // Gives promises and effects 50 ms to finish. Inside `act`, the state updates they cause are
  // applied before the checks below.
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  // The text is searched in the whole body, so this separate check makes sure that the screen
  // element itself isn't empty.
  expect(screen.getByTestId('screen').childElementCount).toBeGreaterThan(0);
  // Retries for up to 10 seconds, because some texts appear only after more code or data has
  // loaded. `textContent` ignores styles such as `textTransform`, so the expected texts have the
  // case of the underlying strings, not the one that users see.
  await waitFor(() => expect(document.body.textContent).toContain(screenTexts[route.name]), {
    timeout: 10_000,
  });
});

/**
 * A name in this list that matches no route is skipped without an error, so rename it here
 * together with its route.
 */
const routesWithDragList = routes.filter(({ name }) =>
  ['editDialScreen', 'quickCardListEditScreen'].includes(name),
);

it.each(routesWithDragList)('shows a list that can be reordered: $name', (route) => {
  openScreen(route, OTHER_WATCH);
  // The role `slider` marks the parts by which rows are moved. They have to exist right after the
  // first render, as nothing is awaited here. `queryAllByRole` returns an empty list instead of
  // throwing, so the expectation itself reports the failure.
  expect(screen.queryAllByRole('slider')).not.toEqual([]);
});
