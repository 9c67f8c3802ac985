/*
 * Makes up navigation params for a screen from a watch's `mac` and `pid` and a login. Values that
 * many screens share are built first, then a table of extra params by route name, and the entry
 * for the requested name is laid over the shared values. The table's type is derived from
 * `mainRoutes` and `Routes`, so a main route that needs more than the shared values causes a type
 * error until it gets an entry. `mainRoutes` is imported only as a type, so this import doesn't
 * load the screens at run time.
 */
import { defaultLanguage } from '../app/context/language';
import { currentTheme } from '../app/context/theme';
import type { Routes } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import { HealthFuctionType, WatchAppearanceType, WatchSettings } from '../device/enumerations';
import { defaultMsgToggle } from '../device/msgToggle';
import { SportTypeKey } from '../device/sportTypes';
import { builtInFaces } from '../dials/faces/builtInFaces';
import { emptyCustomFace } from '../dials/faces/faceRecords';
import { WatchFaces } from '../dials/watch/WatchFaces';
import { categoryId_1 } from '../help/articles/FAQPresenter';
import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { pagesOnWatch } from '../settings/tools/cards/pages';
import { DateType } from '../stats/period/DateType';
import { SetTargetType } from '../workout/SetTargetType';
import type { mainRoutes } from './mainRoutes';

/** What most screens take. */
interface CommonParams {
  mac: string;
  pid: string;
  connectedMac: string;
  mineConnectingMac: string;
  userId: string;
  loginInfo: LoginInfo;
  /**
   * The translated text if `titles` has the route, otherwise the route name itself.
   */
  title: string;
}

/**
 * Drops the params that `CommonParams` supplies with a fitting type, and keeps the others. A param
 * with the same name but another type is kept: the common `userId` is a string, so a screen that
 * declares a number has to get its own.
 */
type Rest<Params> = {
  [Key in keyof Params as Key extends keyof CommonParams
    ? CommonParams[Key] extends Params[Key]
      ? never
      : Key
    : Key]: Params[Key];
};

/** The compiler asks here for what else a screen can't do without. */
type OwnParams = {
  /**
   * Mapping a name to `never` removes it, which happens if the common params satisfy the route as
   * a whole. The names that remain are required keys, so `ownParams` doesn't compile if one is
   * left out.
   */
  [Name in (typeof mainRoutes)[number]['name'] as CommonParams extends Routes[Name] ? never : Name]: Rest<
    Routes[Name]
  >;
};

/** Of screens that are named by those that open them. */
const titles: Readonly<Record<string, TranslationKey>> = {
  addNewTaskReminderScreen: 'create_task_reminder',
  createNewAlarmScreen: 'create_alarm_clock',
  createNewQuickReply: 'add_quick_reply',
  heartRateSetScreen: 'allday_heart_rate',
  sedentaryScreen: 'waterReminder',
  service: 'open_source_licenses',
};

const nothing = () => {};
/**
 * Returns a function rather than undefined, so that a caller can call the result to unsubscribe.
 */
const listenToNothing = () => nothing;
/**
 * Resolves to true but stores nothing, for callbacks that answer with a promise.
 */
const succeed = async () => true;

/** What a screen can live with when it is opened by itself, without those that lead to it. */
export function sampleParams(name: string, opener: Pick<CommonParams, 'mac' | 'pid' | 'loginInfo'>): object {
  // This one address also fills `connectedMac` and `mineConnectingMac`, so the params describe the
  // watch as the connected one.
  const { mac, loginInfo } = opener;
  const userId = String(loginInfo.userVO.userId);
  const title = titles[name] ? Strings(titles[name]) : name;
  const common = { ...opener, connectedMac: mac, mineConnectingMac: mac, userId, title };
  // The wider type allows a lookup by any string. The result is undefined for a route without an
  // entry.
  const own: Partial<Record<string, object>> = ownParams(common);
  // Own params come last, so that they win: `exerciseSet` gets its numeric `userId` instead of the
  // common string. Spreading undefined adds nothing, so a route without an entry gets just the
  // common params.
  return { ...common, ...own[name] };
}

/**
 * Builds the entries of all these screens on each call, although the caller takes at most one. The
 * dial screens in one table share the same `WatchFaces`.
 */
function ownParams({ mac, pid, userId }: CommonParams): OwnParams {
  const look = { language: defaultLanguage, theme: currentTheme };
  // `WatchFaces` expects a page that runs and cleans up its work. Here the functions ignore what
  // they are given, so work passed to `runAfter` isn't run.
  const page = { runAfter: listenToNothing, listen: listenToNothing, addCleanup: listenToNothing };
  const pictures = builtInFaces(look);
  // The default is used only if there are no built-in faces, so `face` is defined in either case.
  const [face = emptyCustomFace(pid, look)] = pictures;
  const faces = new WatchFaces(page, { mac, pid, userId }, look, pictures);
  // Fills the list as if a watch had reported it: it holds each built-in face, the first one is
  // active, and with infinite capacity it can't be full.
  faces.take({ ids: pictures.map(({ id }) => id), activeId: face.id, capacity: Number.POSITIVE_INFINITY });
  const targetData = { stepValue: 8000, distanceValue: 5, kcalValue: 400, exerDuration: 30, standTime: 12 };
  // Without `as const`, 'outdoor' and the other literals would widen to plain strings, numbers and
  // booleans.
  const choice = {
    selectSport: { title: 'Outdoor run', key: '02' },
    topSelectIndex: 0,
    sceneSelectType: 0,
    isIndoor: 'outdoor',
    findVoice: true,
  } as const;
  // `satisfies` checks the fields but keeps them required in the inferred type, whereas a
  // `Partial` annotation would make them optional. `showDeveloperScreenList` recognizes screens
  // that need a workout by the key `exerciseHistoryData`, and replaces this workout with the
  // latest one from the cloud if there is one.
  const workout = {
    sportType: '02',
    exerciseHistoryData: [
      {
        exerciseType: 'Outdoor run',
        sportType: '02',
        index: 0,
        exerciseTimeDate: '2026-10-15 07:30',
        exerciseMonthday: '10-15',
        exerciseValue: 5,
        exerciseSpendTime: '00:30:00',
        exerciseKcal: 300,
        identifier: 1,
      },
    ],
  } satisfies Partial<Routes['detailHistoryScreen']>;
  const cards = { assemblyList: [1, 8, 14].map((assemblyId) => ({ assemblyId, sportId: 0 })) };
  const isOn = { toggle: true };
  // The keys have to match the route names exactly, including spellings such as `faqDeatilScreen`.
  return {
    Scan: { onQrCodeCallback: nothing },
    deviceAddScreen: { color: '', isBound: false, connectCallback: nothing },
    statisExerciseScreen: { sportKey: SportTypeKey.all },
    todayTargetStatisticScreen: { targetData },
    todayTargetSelectDateScreen: { targetData, dateSelectCallBack: nothing },
    dateSelect: { type: DateType.dateType_day, dateSelectCallBack: nothing },
    service: { type: 3 },
    dialDetailScreen: { faces, dialItem: face, related: [] },
    dialMoreScreen: { faces, section: { title: 'Classic', data: [face] } },
    DialsSearchResult: { faces, resultTag: 'Lake' },
    CustomDial: { faces },
    MyDialScreen: { faces },
    editDialScreen: { faces },
    notifyMessageScreen: { pairInfo: { isPaired: true, ancsState: true } },
    moreNotifyMessage: { msgToggle: defaultMsgToggle },
    contactsListSearchScreen: { addContactsList: [], onUpdateContactsListFun: succeed },
    sedentaryScreen: { type: WatchSettings.water_remind, ...isOn },
    callRemindScreen: { type: WatchSettings.incall_remind, ...isOn },
    brightScreen: { type: WatchSettings.bright_screen, ...isOn },
    workoutDetectScreen: { type: WatchSettings.workout_detect, ...isOn },
    createNewQuickReply: { id: 0, replyMsg: '', isCreate: true, createQuickReplyCallback: succeed },
    quickCardListEditScreen: { editDataList: pagesOnWatch([cards]), updateEditCallback: succeed },
    otaScreen: { swVersion: '', battery: 100 },
    aboutDeviceScreen: { version: '' },
    Home: {},
    addNewTaskReminderScreen: { createAlarmCallback: succeed },
    addWorldClockScreen: { addNewClockCallback: nothing },
    createNewAlarmScreen: { createAlarmCallback: succeed },
    autoPressureDetection: { isOpen: true },
    bloodOxyKeepMonitor: { isOpen: true },
    heartRateKeepMonitor: { isOpen: true },
    heartRateSetScreen: { type: HealthFuctionType.heart_rate_detect, switchToggle: true },
    cycleSettingScreen: { isFirstUse: true },
    femaleHealthNotifyScreen: { userId: Number(userId) },
    monthSelectScreen: { monthSelectCallBack: nothing },
    detailHistoryScreen: workout,
    trajectoryHistoryScreen: workout,
    exerciseSet: { userId: Number(userId), voiceSwitch: true },
    exerciseTargetSet: choice,
    exerciseDuration: {
      ...choice,
      topSelectType: SetTargetType.noTarget,
      distanceValue: '10.0',
      timValue: '5.0',
      caloryValue: '1,000',
      voiceBroadcast: true,
    },
    sportsListSearchScreen: { sectionDataList: [] },
    faqDeatilScreen: {
      article: { id: 1, title: 'Question', body: '<p>Answer</p>', section_id: 1 },
      section: { id: 1, name: 'Section' },
    },
    faqListScreen: {
      deviceItem: { pid: WatchAppearanceType.square1, name: 'WATCH KESTO', categoryId: categoryId_1 },
    },
    feedbackSelectCategoryScreen: { model: 'KESTO' },
    userFeedbackSuccessScreen: { userEmail: 'ada@example.com' },
  };
}
