/*
 * Maps route names to the components that show them, for the tabs and the screens above them. Each
 * component is read inside `getComponent`, not while the table is built, so a screen module that
 * imports this one in a circle causes no error at load time. `as const` keeps every name as a
 * literal type and `satisfies` checks the shape without widening it; the checks at the end and the
 * sample params rely on those literals. Names are what navigation goes by, so the spelling of
 * `userInfoScren` matters. `callRemindScreen`, `brightScreen` and `workoutDetectScreen` share
 * `SwitchScreenView`.
 */
import { ServiceScreenView } from '../account/ServiceScreenView';
import type { ScreenRoute } from '../app/navigation/ScreenStack';
import type { RouteName } from '../app/navigation/types';
import { DeviceAddScreenView } from '../binding/DeviceAddScreenView';
import { ScanScreenView } from '../binding/ScanScreenView';
import { CustomDialScreenView } from '../dials/custom/CustomDialScreenView';
import { DialDetailScreenView } from '../dials/detail/DialDetailScreenView';
import { EditDialScreenView } from '../dials/mine/EditDialScreenView';
import { MyDialScreenView } from '../dials/mine/MyDialScreenView';
import { DialMoreScreenView } from '../dials/search/DialMoreScreenView';
import { DialsSearchResultScreenView } from '../dials/search/DialsSearchResultScreenView';
import { DailScreenView } from '../dials/store/DailScreenView';
import { CycleSettingScreenView } from '../health/cycle/CycleSettingScreenView';
import { FemaleHealthNotifyScreenView } from '../health/cycle/FemaleHealthNotifyScreenView';
import { FemaleHealthScreenView } from '../health/cycle/FemaleHealthScreenView';
import { MonthSelectScreenView } from '../health/cycle/MonthSelectScreenView';
import {
  AutoPressureDetectionScreenView,
  BloodOxyKeepMonitorScreenView,
  HeartRateKeepMonitorScreenView,
} from '../health/monitoring/ContinuousMonitorScreenView';
import { HealthKeepMonitorScreenView } from '../health/monitoring/HealthKeepMonitorScreenView';
import { HeartRateSetScreenView } from '../health/monitoring/HeartRateSetScreenView';
import { FAQDeatilScreenView } from '../help/articles/FAQDeatilScreenView';
import { FAQDeviceTypeScreenView } from '../help/articles/FAQDeviceTypeScreenView';
import { FAQListScreenView } from '../help/articles/FAQListScreenView';
import { CommonQuestionScreenView } from '../help/CommonQuestionScreenView';
import {
  FeedbackSelectCategoryScreenView,
  FeedbackSelectDeviceScreenView,
  FeedbackSelectSuggestScreenView,
} from '../help/feedback/pickerScreenViews';
import { UserFeedbackScreenView } from '../help/feedback/UserFeedbackScreenView';
import { UserFeedbackSuccessScreenView } from '../help/feedback/UserFeedbackSuccessScreenView';
import { UploadLogScreenView } from '../help/logs/UploadLogScreenView';
import { UserGuideScreenView } from '../help/UserGuideScreenView';
import { AboutScreenView } from '../profile/appSettings/AboutScreenView';
import { BackgroundProtectionScreenView } from '../profile/appSettings/BackgroundProtectionScreenView';
import { DisplaySettingScreenView } from '../profile/appSettings/DisplaySettingScreenView';
import { SettingScreenView } from '../profile/appSettings/SettingScreenView';
import { UnitsSettingScreenView } from '../profile/appSettings/UnitsSettingScreenView';
import { DailyTargetScreenView } from '../profile/goals/DailyTargetScreenView';
import { PermissionListScreenView } from '../profile/permissions/PermissionListScreenView';
import { UserInfoScreenView } from '../profile/person/UserInfoScreenView';
import { HealthConnectScreenView } from '../profile/sync/HealthConnectScreenView';
import { StravaAuthorScreenView } from '../profile/sync/StravaAuthorScreenView';
import { SyncWithThirdPartyScreenView } from '../profile/sync/SyncWithThirdPartyScreenView';
import { AboutDeviceScreenView } from '../settings/device/about/AboutDeviceScreenView';
import { OtaScreenView } from '../settings/device/firmware/OtaScreenView';
import { EpoSendingScreenView } from '../settings/device/gps/EpoSendingScreenView';
import { FindDeviceScreenView } from '../settings/device/more/FindDeviceScreenView';
import { MoreSettingScreenView } from '../settings/device/more/MoreSettingScreenView';
import { TimeFormatScreenTestView } from '../settings/device/more/TimeFormatScreenTestView';
import { ContactsListScreenView } from '../settings/notify/ContactsListScreenView';
import { ContactsListSearchScreenView } from '../settings/notify/ContactsListSearchScreenView';
import { CreateNewQuickReplyView } from '../settings/notify/CreateNewQuickReplyView';
import { MoreNotifyMessageScreenView } from '../settings/notify/MoreNotifyMessageScreenView';
import { NoticeGuideScreenView } from '../settings/notify/NoticeGuideScreenView';
import { NotifyMessageScreenView } from '../settings/notify/NotifyMessageScreenView';
import { NotifyMsgScreenView } from '../settings/notify/NotifyMsgScreenView';
import { QuickReplyScreenView } from '../settings/notify/QuickReplyScreenView';
import { SedentaryReminderScreenView } from '../settings/notify/SedentaryReminderScreenView';
import { SwitchScreenView } from '../settings/switches/SwitchScreenView';
import { AlarmListScreenView } from '../settings/tools/alarms/AlarmListScreenView';
import { CreateNewAlarmScreenView } from '../settings/tools/alarms/CreateNewAlarmScreenView';
import { QuickCardCommonSportScreenView } from '../settings/tools/cards/QuickCardCommonSportScreenView';
import { QuickCardDetailScreenView } from '../settings/tools/cards/QuickCardDetailScreenView';
import { QuickCardListEditScreenView } from '../settings/tools/cards/QuickCardListEditScreenView';
import { QuickCardScreenView } from '../settings/tools/cards/QuickCardScreenView';
import { AddWorldClockScreenView } from '../settings/tools/clocks/AddWorldClockScreenView';
import { WorldClockScreenView } from '../settings/tools/clocks/WorldClockScreenView';
import { AddNewTaskReminderScreenView } from '../settings/tools/tasks/AddNewTaskReminderScreenView';
import { TaskRemindersScreenView } from '../settings/tools/tasks/TaskRemindersScreenView';
import { WidgetsScreenView } from '../settings/tools/widgets/WidgetsScreenView';
import { StatisticBloodOxygenScreenView } from '../stats/bloodOxygen/StatisticBloodOxygenScreenView';
import { DateSelectScreenView } from '../stats/calendar/DateSelectScreenView';
import { TodayTargetSelectDateScreenView } from '../stats/goals/TodayTargetSelectDateScreenView';
import { TodayTargetStatisticScreenView } from '../stats/goals/TodayTargetStatisticScreenView';
import { StatisHeartRateScreenView } from '../stats/heartRate/StatisHeartRateScreenView';
import { VitalityScoreAbountScreen } from '../stats/score/VitalityScoreAbountScreen';
import { VitalityScoreScreenView } from '../stats/score/VitalityScoreScreenView';
import { SleepSettingScreenView } from '../stats/sleep/SleepSettingScreenView';
import { StatisticsSleepScreenView } from '../stats/sleep/StatisticsSleepScreenView';
import { StatisticsStressScreenView } from '../stats/stress/StatisticsStressScreenView';
import { TrainingLoadScreenView } from '../stats/trainingLoad/TrainingLoadScreenView';
import { ExerciseDurationView } from '../workout/run/ExerciseDurationView';
import { SportsListScreenView } from '../workout/sports/SportsListScreenView';
import { SportsListSearchScreenView } from '../workout/sports/SportsListSearchScreenView';
import { ExerciseTargetSetView } from '../workout/target/ExerciseTargetSetView';
import { ExerciseSetView } from '../workout/voice/ExerciseSetView';
import { DetailHistoryScreenView } from '../workoutHistory/detail/DetailHistoryScreenView';
import { DetailTrajectoryHistoryScreenView } from '../workoutHistory/detail/DetailTrajectoryHistoryScreenView';
import { HomeExerciseHistoryScreenView } from '../workoutHistory/list/HomeExerciseHistoryScreenView';
import { StatisExerciseScreenView } from '../workoutHistory/statistics/StatisExerciseScreenView';
import type { accountRoutes, startRoutes } from './routes';
import { TabNavigator } from './TabNavigator';
import type { tabs } from './tabRoutes';

/** The tabs, and the screens that open above them. See `routes.ts`. */
export const mainRoutes = [
  { name: 'Home', getComponent: () => TabNavigator },
  { name: 'Scan', getComponent: () => ScanScreenView },
  { name: 'service', getComponent: () => ServiceScreenView },
  { name: 'historyDataScreen', getComponent: () => HomeExerciseHistoryScreenView },
  { name: 'detailHistoryScreen', getComponent: () => DetailHistoryScreenView },
  { name: 'trajectoryHistoryScreen', getComponent: () => DetailTrajectoryHistoryScreenView },
  { name: 'statisExerciseScreen', getComponent: () => StatisExerciseScreenView },
  { name: 'statisHeartRateScreen', getComponent: () => StatisHeartRateScreenView },
  { name: 'statisticsSleepScreen', getComponent: () => StatisticsSleepScreenView },
  { name: 'statisticBloodOxygen', getComponent: () => StatisticBloodOxygenScreenView },
  { name: 'statisticsStressScreen', getComponent: () => StatisticsStressScreenView },
  { name: 'todayTargetStatisticScreen', getComponent: () => TodayTargetStatisticScreenView },
  { name: 'todayTargetSelectDateScreen', getComponent: () => TodayTargetSelectDateScreenView },
  { name: 'femaleHealthScreen', getComponent: () => FemaleHealthScreenView },
  { name: 'femaleHealthNotifyScreen', getComponent: () => FemaleHealthNotifyScreenView },
  { name: 'cycleSettingScreen', getComponent: () => CycleSettingScreenView },
  { name: 'monthSelectScreen', getComponent: () => MonthSelectScreenView },
  { name: 'heartRateSetScreen', getComponent: () => HeartRateSetScreenView },
  { name: 'timeFormatScreen', getComponent: () => TimeFormatScreenTestView },
  { name: 'exerciseSet', getComponent: () => ExerciseSetView },
  { name: 'exerciseTargetSet', getComponent: () => ExerciseTargetSetView },
  { name: 'exerciseDuration', getComponent: () => ExerciseDurationView, animation: 'slide_from_bottom' },
  { name: 'deviceAddScreen', getComponent: () => DeviceAddScreenView },
  { name: 'setting', getComponent: () => SettingScreenView },
  { name: 'backgroundProtectionScreen', getComponent: () => BackgroundProtectionScreenView },
  { name: 'sleepSetting', getComponent: () => SleepSettingScreenView },
  { name: 'about', getComponent: () => AboutScreenView },
  { name: 'userInfoScren', getComponent: () => UserInfoScreenView },
  { name: 'dailyTarget', getComponent: () => DailyTargetScreenView },
  { name: 'aboutDeviceScreen', getComponent: () => AboutDeviceScreenView },
  { name: 'otaScreen', getComponent: () => OtaScreenView },
  { name: 'dateSelect', getComponent: () => DateSelectScreenView },
  { name: 'dialScreen', getComponent: () => DailScreenView },
  { name: 'MyDialScreen', getComponent: () => MyDialScreenView },
  { name: 'editDialScreen', getComponent: () => EditDialScreenView },
  { name: 'dialDetailScreen', getComponent: () => DialDetailScreenView },
  { name: 'dialMoreScreen', getComponent: () => DialMoreScreenView },
  { name: 'DialsSearchResult', getComponent: () => DialsSearchResultScreenView },
  { name: 'CustomDial', getComponent: () => CustomDialScreenView },
  { name: 'callRemindScreen', getComponent: () => SwitchScreenView },
  { name: 'notifyMessageScreen', getComponent: () => NotifyMessageScreenView },
  { name: 'notifyMsgScreen', getComponent: () => NotifyMsgScreenView },
  { name: 'moreNotifyMessage', getComponent: () => MoreNotifyMessageScreenView },
  { name: 'sedentaryScreen', getComponent: () => SedentaryReminderScreenView },
  { name: 'alarmListScreen', getComponent: () => AlarmListScreenView },
  { name: 'worldClockScreen', getComponent: () => WorldClockScreenView },
  { name: 'taskRemindersScreen', getComponent: () => TaskRemindersScreenView },
  { name: 'createNewAlarmScreen', getComponent: () => CreateNewAlarmScreenView },
  { name: 'quickReplyScreen', getComponent: () => QuickReplyScreenView },
  { name: 'createNewQuickReply', getComponent: () => CreateNewQuickReplyView },
  { name: 'addNewTaskReminderScreen', getComponent: () => AddNewTaskReminderScreenView },
  { name: 'commonproblem', getComponent: () => CommonQuestionScreenView },
  { name: 'userGuideScreen', getComponent: () => UserGuideScreenView },
  { name: 'uploadScreen', getComponent: () => UploadLogScreenView },
  { name: 'faqListScreen', getComponent: () => FAQListScreenView },
  { name: 'permissionListScreen', getComponent: () => PermissionListScreenView },
  { name: 'faqDeatilScreen', getComponent: () => FAQDeatilScreenView },
  { name: 'faqDeviceTypeScreen', getComponent: () => FAQDeviceTypeScreenView },
  { name: 'contactsListScreen', getComponent: () => ContactsListScreenView },
  { name: 'contactsListSearchScreen', getComponent: () => ContactsListSearchScreenView },
  { name: 'brightScreen', getComponent: () => SwitchScreenView },
  { name: 'sportsListScreen', getComponent: () => SportsListScreenView },
  { name: 'sportsListSearchScreen', getComponent: () => SportsListSearchScreenView },
  { name: 'addWorldClockScreen', getComponent: () => AddWorldClockScreenView },
  { name: 'unitsSettingScreen', getComponent: () => UnitsSettingScreenView },
  { name: 'displaySettingScreen', getComponent: () => DisplaySettingScreenView },
  { name: 'heartRateKeepMonitor', getComponent: () => HeartRateKeepMonitorScreenView },
  { name: 'bloodOxyKeepMonitor', getComponent: () => BloodOxyKeepMonitorScreenView },
  { name: 'healthKeepMonitor', getComponent: () => HealthKeepMonitorScreenView },
  { name: 'autoPressureDetection', getComponent: () => AutoPressureDetectionScreenView },
  { name: 'noticeGuide', getComponent: () => NoticeGuideScreenView },
  { name: 'epoSendingScreen', getComponent: () => EpoSendingScreenView },
  { name: 'healthConnect', getComponent: () => HealthConnectScreenView },
  { name: 'moreSettingScreen', getComponent: () => MoreSettingScreenView },
  { name: 'findDeviceScreen', getComponent: () => FindDeviceScreenView },
  { name: 'workoutDetectScreen', getComponent: () => SwitchScreenView },
  { name: 'widgetsScreen', getComponent: () => WidgetsScreenView },
  { name: 'quickCardScreen', getComponent: () => QuickCardScreenView },
  { name: 'quickCardDetailScreen', getComponent: () => QuickCardDetailScreenView },
  { name: 'quickCardListEditScreen', getComponent: () => QuickCardListEditScreenView },
  { name: 'quickCardCommonSport', getComponent: () => QuickCardCommonSportScreenView },
  { name: 'syncWithThirdPartyScreen', getComponent: () => SyncWithThirdPartyScreenView },
  { name: 'stravaAuthorScreen', getComponent: () => StravaAuthorScreenView },
  { name: 'userFeedbackScreen', getComponent: () => UserFeedbackScreenView },
  { name: 'feedbackSelectDeviceScreen', getComponent: () => FeedbackSelectDeviceScreenView },
  { name: 'feedbackSelectSuggestScreen', getComponent: () => FeedbackSelectSuggestScreenView },
  { name: 'feedbackSelectCategoryScreen', getComponent: () => FeedbackSelectCategoryScreenView },
  { name: 'userFeedbackSuccessScreen', getComponent: () => UserFeedbackSuccessScreenView },
  { name: 'vitalityScoreScreen', getComponent: () => VitalityScoreScreenView },
  { name: 'trainingLoadScreen', getComponent: () => TrainingLoadScreenView },
  { name: 'aboutScreen', getComponent: () => VitalityScoreAbountScreen },
] as const satisfies readonly ScreenRoute[];

/**
 * A union of the table types, so that `AllRoutes[number]['name']` gives the names from all of them
 * at once, including the routes inside each tab. The other tables are imported as types only,
 * which adds no dependency at runtime. A new table must be added here, or the check below reports
 * its routes as unregistered.
 */
type AllRoutes =
  typeof mainRoutes | typeof startRoutes | typeof accountRoutes | (typeof tabs)[number]['routes'];

/**
 * Accepts nothing but `never`, the type of an empty union. If a declared route 'x' is in no table,
 * `Exclude` leaves 'x', which doesn't fit `never`, and the error message names it. If all declared
 * routes are found, nothing is left and the type compiles. 'Auth' is exempt because it is excluded
 * by hand. The check runs one way: a table entry whose name isn't declared in `RouteName` is not
 * noticed here.
 */
type AssertNone<Names extends never> = Names;

/**
 * The compiler reports an error here if a screen declares a route that isn't in any table. The screen could never be
 * opened.
 */
export type UnregisteredRoutes = AssertNone<Exclude<RouteName, AllRoutes[number]['name'] | 'Auth'>>;
