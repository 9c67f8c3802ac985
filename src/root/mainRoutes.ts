import { ServiceScreenView } from '../account/ServiceScreenView';
import type { ScreenRoute } from '../app/navigation/ScreenStack';
import type { RouteName } from '../app/navigation/types';
import { DeviceAddScreenView } from '../binding/DeviceAddScreenView';
import { ScanScreenView } from '../binding/ScanScreenView';
import { CustomDialScreenView } from '../dials/custom/CustomDialScreenView';
import { DialDetailScreenView } from '../dials/detail/DialDetailScreenView';
import { DailScreenView } from '../dials/market/DailScreenView';
import { EditDialScreenView } from '../dials/mine/EditDialScreenView';
import { MyDialScreenView } from '../dials/mine/MyDialScreenView';
import { DialMoreScreenView } from '../dials/search/DialMoreScreenView';
import { DialsSearchResultScreenView } from '../dials/search/DialsSearchResultScreenView';
import { CycleSettingScreenView } from '../health/cycle/CycleSettingScreenView';
import { FemaleHealthNotifyScreenView } from '../health/cycle/FemaleHealthNotifyScreenView';
import { FemaleHealthScreenView } from '../health/cycle/FemaleHealthScreenView';
import { MonthSelectScreenView } from '../health/cycle/MonthSelectScreenView';
import { HealthKeepMonitorScreenView } from '../health/monitoring/HealthKeepMonitorScreenView';
import { HeartRateSetScreenView } from '../health/monitoring/HeartRateSetScreenView';
import {
  AutoPressureDetectionScreenView,
  BloodOxyKeepMonitorScreenView,
  HeartRateKeepMonitorScreenView,
} from '../health/monitoring/KeepMonitorScreenView';
import { FAQDeatilScreenView } from '../help/articles/FAQDeatilScreenView';
import { FAQDeviceTypeScreenView } from '../help/articles/FAQDeviceTypeScreenView';
import { FAQListScreenView } from '../help/articles/FAQListScreenView';
import { CommonQuestionScreenView } from '../help/CommonQuestionScreenView';
import {
  FeedbackSelectCategoryScreenView,
  FeedbackSelectDeviceScreenView,
  FeedbackSelectSuggestScreenView,
} from '../help/feedback/pickerViews';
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
import { DetailHistoryScreenView } from '../records/detail/DetailHistoryScreenView';
import { DetailTrajectoryHistoryScreenView } from '../records/detail/DetailTrajectoryHistoryScreenView';
import { HomeExerciseHistoryScreenView } from '../records/list/HomeExerciseHistoryScreenView';
import { StatisExerciseScreenView } from '../records/statistics/StatisExerciseScreenView';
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
import type { accountRoutes, startRoutes } from './routes';
import { TabNavigator } from './TabNavigator';
import type { tabs } from './tabRoutes';

/** The screens that open above the tabs, and the tabs themselves. See `routes.ts`. */
export const mainRoutes = [
  { name: 'Home', screen: () => TabNavigator },
  { name: 'Scan', screen: () => ScanScreenView },
  { name: 'service', screen: () => ServiceScreenView },
  { name: 'historyDataScreen', screen: () => HomeExerciseHistoryScreenView },
  { name: 'detailHistoryScreen', screen: () => DetailHistoryScreenView },
  { name: 'trajectoryHistoryScreen', screen: () => DetailTrajectoryHistoryScreenView },
  { name: 'statisExerciseScreen', screen: () => StatisExerciseScreenView },
  { name: 'statisHeartRateScreen', screen: () => StatisHeartRateScreenView },
  { name: 'statisticsSleepScreen', screen: () => StatisticsSleepScreenView },
  { name: 'statisticBloodOxygen', screen: () => StatisticBloodOxygenScreenView },
  { name: 'statisticsStressScreen', screen: () => StatisticsStressScreenView },
  { name: 'todayTargetStatisticScreen', screen: () => TodayTargetStatisticScreenView },
  { name: 'todayTargetSelectDateScreen', screen: () => TodayTargetSelectDateScreenView },
  { name: 'femaleHealthScreen', screen: () => FemaleHealthScreenView },
  { name: 'femaleHealthNotifyScreen', screen: () => FemaleHealthNotifyScreenView },
  { name: 'cycleSettingScreen', screen: () => CycleSettingScreenView },
  { name: 'monthSelectScreen', screen: () => MonthSelectScreenView },
  { name: 'heartRateSetScreen', screen: () => HeartRateSetScreenView },
  { name: 'timeFormatScreen', screen: () => TimeFormatScreenTestView },
  { name: 'exerciseSet', screen: () => ExerciseSetView },
  { name: 'exerciseTargetSet', screen: () => ExerciseTargetSetView },
  { name: 'exerciseDuration', screen: () => ExerciseDurationView, animation: 'slide_from_bottom' },
  { name: 'deviceAddScreen', screen: () => DeviceAddScreenView },
  { name: 'setting', screen: () => SettingScreenView },
  { name: 'backgroundProtectionScreen', screen: () => BackgroundProtectionScreenView },
  { name: 'sleepSetting', screen: () => SleepSettingScreenView },
  { name: 'about', screen: () => AboutScreenView },
  { name: 'userInfoScren', screen: () => UserInfoScreenView },
  { name: 'dailyTarget', screen: () => DailyTargetScreenView },
  { name: 'aboutDeviceScreen', screen: () => AboutDeviceScreenView },
  { name: 'otaScreen', screen: () => OtaScreenView },
  { name: 'dateSelect', screen: () => DateSelectScreenView },
  { name: 'dialScreen', screen: () => DailScreenView },
  { name: 'MyDialScreen', screen: () => MyDialScreenView },
  { name: 'editDialScreen', screen: () => EditDialScreenView },
  { name: 'dialDetailScreen', screen: () => DialDetailScreenView },
  { name: 'dialMoreScreen', screen: () => DialMoreScreenView },
  { name: 'DialsSearchResult', screen: () => DialsSearchResultScreenView },
  { name: 'CustomDial', screen: () => CustomDialScreenView },
  { name: 'callRemindScreen', screen: () => SwitchScreenView },
  { name: 'notifyMessageScreen', screen: () => NotifyMessageScreenView },
  { name: 'notifyMsgScreen', screen: () => NotifyMsgScreenView },
  { name: 'moreNotifyMessage', screen: () => MoreNotifyMessageScreenView },
  { name: 'sedentaryScreen', screen: () => SedentaryReminderScreenView },
  { name: 'alarmListScreen', screen: () => AlarmListScreenView },
  { name: 'worldClockScreen', screen: () => WorldClockScreenView },
  { name: 'taskRemindersScreen', screen: () => TaskRemindersScreenView },
  { name: 'createNewAlarmScreen', screen: () => CreateNewAlarmScreenView },
  { name: 'quickReplyScreen', screen: () => QuickReplyScreenView },
  { name: 'createNewQuickReply', screen: () => CreateNewQuickReplyView },
  { name: 'addNewTaskReminderScreen', screen: () => AddNewTaskReminderScreenView },
  { name: 'commonproblem', screen: () => CommonQuestionScreenView },
  { name: 'userGuideScreen', screen: () => UserGuideScreenView },
  { name: 'uploadScreen', screen: () => UploadLogScreenView },
  { name: 'faqListScreen', screen: () => FAQListScreenView },
  { name: 'permissionListScreen', screen: () => PermissionListScreenView },
  { name: 'faqDeatilScreen', screen: () => FAQDeatilScreenView },
  { name: 'faqDeviceTypeScreen', screen: () => FAQDeviceTypeScreenView },
  { name: 'contactsListScreen', screen: () => ContactsListScreenView },
  { name: 'contactsListSearchScreen', screen: () => ContactsListSearchScreenView },
  { name: 'brightScreen', screen: () => SwitchScreenView },
  { name: 'sportsListScreen', screen: () => SportsListScreenView },
  { name: 'sportsListSearchScreen', screen: () => SportsListSearchScreenView },
  { name: 'addWorldClockScreen', screen: () => AddWorldClockScreenView },
  { name: 'unitsSettingScreen', screen: () => UnitsSettingScreenView },
  { name: 'displaySettingScreen', screen: () => DisplaySettingScreenView },
  { name: 'heartRateKeepMonitor', screen: () => HeartRateKeepMonitorScreenView },
  { name: 'bloodOxyKeepMonitor', screen: () => BloodOxyKeepMonitorScreenView },
  { name: 'healthKeepMonitor', screen: () => HealthKeepMonitorScreenView },
  { name: 'autoPressureDetection', screen: () => AutoPressureDetectionScreenView },
  { name: 'noticeGuide', screen: () => NoticeGuideScreenView },
  { name: 'epoSendingScreen', screen: () => EpoSendingScreenView },
  { name: 'healthConnect', screen: () => HealthConnectScreenView },
  { name: 'moreSettingScreen', screen: () => MoreSettingScreenView },
  { name: 'findDeviceScreen', screen: () => FindDeviceScreenView },
  { name: 'workoutDetectScreen', screen: () => SwitchScreenView },
  { name: 'widgetsScreen', screen: () => WidgetsScreenView },
  { name: 'quickCardScreen', screen: () => QuickCardScreenView },
  { name: 'quickCardDetailScreen', screen: () => QuickCardDetailScreenView },
  { name: 'quickCardListEditScreen', screen: () => QuickCardListEditScreenView },
  { name: 'quickCardCommonSport', screen: () => QuickCardCommonSportScreenView },
  { name: 'syncWithThirdPartyScreen', screen: () => SyncWithThirdPartyScreenView },
  { name: 'stravaAuthorScreen', screen: () => StravaAuthorScreenView },
  { name: 'userFeedbackScreen', screen: () => UserFeedbackScreenView },
  { name: 'feedbackSelectDeviceScreen', screen: () => FeedbackSelectDeviceScreenView },
  { name: 'feedbackSelectSuggestScreen', screen: () => FeedbackSelectSuggestScreenView },
  { name: 'feedbackSelectCategoryScreen', screen: () => FeedbackSelectCategoryScreenView },
  { name: 'userFeedbackSuccessScreen', screen: () => UserFeedbackSuccessScreenView },
  { name: 'vitalityScoreScreen', screen: () => VitalityScoreScreenView },
  { name: 'trainingLoadScreen', screen: () => TrainingLoadScreenView },
  { name: 'aboutScreen', screen: () => VitalityScoreAbountScreen },
] as const satisfies readonly ScreenRoute[];

type Tables = typeof mainRoutes | typeof startRoutes | typeof accountRoutes | (typeof tabs)[number]['routes'];

type None<Names extends never> = Names;

/** The compiler names here each route that a screen has declared, and that stands in no table: it would never open. */
export type ForgottenRoutes = None<Exclude<RouteName, Tables[number]['name'] | 'Auth'>>;
