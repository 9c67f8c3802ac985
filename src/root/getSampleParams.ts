/*
 * Builds the params object with which one screen can be opened on its own. Values shared by many
 * screens are derived from the caller's `mac`, `pid` and `loginInfo`, then the screen's own entry
 * is looked up in a table and spread over them. The mapped types compute from `Routes` and
 * `mainRoutes` which entries that table must have, so a new route with additional required params
 * doesn't compile until it gets one. Callbacks in the table are stubs that do nothing or resolve
 * to true. The whole table is built anew for each call, although one entry of it is used.
 */
import { defaultLanguage } from '../app/context/language';
import { currentTheme } from '../app/context/theme';
import type { Routes } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import { HealthFuctionType, WatchAppearanceType, WatchSettings } from '../device/enumerations';
import { defaultMsgToggle } from '../device/notificationSettings';
import { SportTypeKey } from '../device/sportTypes';
import { toCustomFace } from '../dials/faces/faceRecords';
import { getBuiltInFaces } from '../dials/faces/getBuiltInFaces';
import { WatchFaces } from '../dials/watch/WatchFaces';
import { categoryId_1 } from '../help/articles/FAQPresenter';
import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { formatDate } from '../platform/dates/calendar';
import { parsePages } from '../settings/tools/cards/pages';
import { DateType } from '../stats/period/DateType';
import { SetTargetType } from '../workout/SetTargetType';
import type { mainRoutes } from './mainRoutes';

/** Params that most screens need. */
interface CommonParams {
  mac: string;
  pid: string;
  /**
   * Filled from `mac`, like `mineConnectingMac`, so a screen that compares these addresses finds
   * them equal.
   */
  connectedMac: string;
  mineConnectingMac: string;
  /**
   * The id as a string. Screens that declare it as a number get their own converted value from the
   * table.
   */
  userId: string;
  loginInfo: LoginInfo;
  title: string;
}

/**
 * Removes the params that the common object already supplies. A key goes only if the common type
 * fits the declared one: an optional `title` is dropped, but a `userId` declared as a number
 * stays, because the common one is a string, and the table must then supply it.
 */
type OmitCommonParams<Params> = {
  /**
   * Mapping a key to `never` drops it from the result. Keys that stay keep their optional marks,
   * so optional params may be left out of the table.
   */
  [Key in keyof Params as Key extends keyof CommonParams
    ? CommonParams[Key] extends Params[Key]
      ? never
      : Key
    : Key]: Params[Key];
};

/** All other required params of each screen. The compiler reports an error if one is missing. */
type SpecificParams = {
  /**
   * A screen whose params are all covered by `CommonParams` is dropped here and needs no entry.
   * The names are literal types because `mainRoutes` is declared `as const`; with plain strings
   * this check would demand nothing specific.
   */
  [Name in (typeof mainRoutes)[number]['name'] as CommonParams extends Routes[Name]
    ? never
    : Name]: OmitCommonParams<Routes[Name]>;
};

/** Titles of screens that normally get their title from the previous screen. */
const titleKeys: Readonly<Record<string, TranslationKey>> = {
  addNewTaskReminderScreen: 'create_task_reminder',
  createNewAlarmScreen: 'create_alarm_clock',
  createNewQuickReply: 'add_quick_reply',
  heartRateSetScreen: 'allday_heart_rate',
  sedentaryScreen: 'waterReminder',
  service: 'open_source_licenses',
};

const doNothing = () => {};
/**
 * Takes the place of functions that register a callback. The callback is dropped and never runs,
 * but the caller still gets a function back that it can call to unsubscribe.
 */
const ignoreListener = () => doNothing;
/**
 * For callbacks whose result is awaited: the caller sees a success at once, and nothing is saved.
 */
const resolveTrue = async () => true;

/** Returns params with which a screen can be opened directly, without the screens that usually lead to it. */
export function getSampleParams(
  name: string,
  baseParams: Pick<CommonParams, 'mac' | 'pid' | 'loginInfo'>,
): object {
  const { mac, loginInfo } = baseParams;
  const userId = String(loginInfo.userVO.userId);
  // A screen without an entry in `titleKeys` shows its route name: `otaScreen` gets the title
  // "otaScreen", while `sedentaryScreen` gets the translation of `waterReminder`.
  const title = titleKeys[name] ? Strings(titleKeys[name]) : name;
  const commonParams = { ...baseParams, connectedMac: mac, mineConnectingMac: mac, userId, title };
  // The wider type allows a lookup by any string. A name without an entry gives undefined, and
  // spreading that below adds nothing.
  const specificParams: Partial<Record<string, object>> = createSpecificParams(commonParams);
  // The specific params come last so that they win: `femaleHealthNotifyScreen` gets its numeric
  // `userId` instead of the common string.
  return { ...commonParams, ...specificParams[name] };
}

/**
 * The return type makes the compiler check every entry against the params of its route. Values
 * that several screens use are created once at the top and shared between the entries.
 */
function createSpecificParams({ mac, pid, userId }: CommonParams): SpecificParams {
  // The built-in faces, the fallback face and `WatchFaces` all get this same object, so they agree
  // on language and theme.
  const dynamics = { language: defaultLanguage, theme: currentTheme };
  // `WatchFaces` expects a screen that it can attach work and listeners to. No screen exists here,
  // so whatever it registers through these three functions is ignored.
  const screenStub = { runAfter: ignoreListener, listen: ignoreListener, addCleanup: ignoreListener };
  const builtInItems = getBuiltInFaces(dynamics);
  // The default applies only if the list of built-in faces is empty. Without it, reading `face.id`
  // below would throw.
  const [face = toCustomFace(undefined, pid, dynamics)] = builtInItems;
  const watchFaces = new WatchFaces(screenStub, { mac, pid, userId }, dynamics, builtInItems);
  // Marks the face that `dialDetailScreen` shows as the active one. All dial screens in the table
  // share this one instance and therefore this state.
  watchFaces.setState({ activeId: face.id });
  const targetData = { stepValue: 8000, distanceValue: 5, kcalValue: 400, exerDuration: 30, standTime: 12 };
  // `as const` keeps values such as 'outdoor' as literal types instead of widening them to string.
  // `exerciseTargetSet` takes the object as it is, and `exerciseDuration` adds its own values to a
  // copy.
  const workoutOptions = {
    selectSport: { title: Strings('outdoor_running'), key: '02' },
    topSelectIndex: 0,
    sceneSelectType: 0,
    isIndoor: 'outdoor',
    findVoice: true,
  } as const;
  // `satisfies` checks the sample against the params of one screen but keeps its exact type, so
  // that the same object also fits `trajectoryHistoryScreen`.
  const workoutParams = {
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
  // Two pages in the raw form that `parsePages` takes: three cards with sport id 0, then two cards
  // that each name a sport.
  const watchPages = [
    { assemblyList: [1, 8, 14].map((assemblyId) => ({ assemblyId, sportId: 0 })) },
    // Cards for snowboarding and strength training, which have long names in many languages.
    {
      assemblyList: [
        { assemblyId: 89, sportId: 62 },
        { assemblyId: 88, sportId: 19 },
      ],
    },
  ];
  // Shared by the four switch screens whose param is called `toggle`. `heartRateSetScreen` calls
  // it `switchToggle` and sets it itself.
  const switchedOn = { toggle: true };
  // The keys must match the route names in `mainRoutes` letter by letter, including unusual
  // spellings such as `faqDeatilScreen`. If a route that needs an entry is renamed there, this
  // object stops compiling until its key follows.
  return {
    Scan: { onQrCodeCallback: doNothing },
    deviceAddScreen: { color: '', isBound: true, connectCallback: doNothing },
    statisExerciseScreen: { sportKey: SportTypeKey.all },
    todayTargetStatisticScreen: { targetData },
    todayTargetSelectDateScreen: { targetData, dateSelectCallBack: doNothing },
    dateSelect: { type: DateType.dateType_day, dateSelectCallBack: doNothing },
    service: { type: 3 },
    dialDetailScreen: { watchFaces, dialItem: face, relatedFaces: [] },
    dialMoreScreen: { watchFaces, section: { title: 'Classic', data: builtInItems } },
    DialsSearchResult: { watchFaces, resultTag: 'Lake' },
    CustomDial: { watchFaces },
    MyDialScreen: { watchFaces },
    editDialScreen: { watchFaces },
    notifyMessageScreen: { pairInfo: { isPaired: true, ancsState: true } },
    moreNotifyMessage: { msgToggle: defaultMsgToggle },
    contactsListSearchScreen: { addContactsList: [], onUpdateContactsListFun: resolveTrue },
    sedentaryScreen: { type: WatchSettings.water_remind, ...switchedOn },
    callRemindScreen: { type: WatchSettings.incall_remind, ...switchedOn },
    brightScreen: { type: WatchSettings.bright_screen, ...switchedOn },
    workoutDetectScreen: { type: WatchSettings.workout_detect, ...switchedOn },
    createNewQuickReply: { id: 0, replyMsg: '', isCreate: true, createQuickReplyCallback: resolveTrue },
    quickCardListEditScreen: { editDataList: parsePages(watchPages), updateEditCallback: resolveTrue },
    otaScreen: { swVersion: '', battery: 100 },
    aboutDeviceScreen: { version: '' },
    Home: {},
    addNewTaskReminderScreen: { createAlarmCallback: resolveTrue },
    addWorldClockScreen: { addNewClockCallback: doNothing },
    createNewAlarmScreen: { createAlarmCallback: resolveTrue },
    autoPressureDetection: { isOpen: true },
    bloodOxyKeepMonitor: { isOpen: true },
    heartRateKeepMonitor: { isOpen: true },
    heartRateSetScreen: { type: HealthFuctionType.heart_rate_detect, switchToggle: true },
    cycleSettingScreen: { isFirstUse: true, recentDate: formatDate(new Date(), 'YYYY-MM-DD') },
    femaleHealthNotifyScreen: { userId: Number(userId) },
    monthSelectScreen: { monthSelectCallBack: doNothing },
    detailHistoryScreen: workoutParams,
    trajectoryHistoryScreen: workoutParams,
    exerciseSet: { userId: Number(userId), voiceSwitch: true },
    exerciseTargetSet: workoutOptions,
    exerciseDuration: {
      ...workoutOptions,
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
